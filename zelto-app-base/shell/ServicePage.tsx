/*
 * Wraps the web view with the looks that the service's pages share: a spinner while loading, a
 * message on failure and a white background. The caller gives the address and the title.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Feather } from 'common-components/icons/iconSets';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { WebView } from 'platform/webView';
import { sentences } from 'zelto-app-base/strings/app';

/**
 * Built once, while the script loads. It can't use `styles`, which is declared further down and
 * not yet set at that moment; `Failure` can, because it reads them when it is drawn.
 */
const LOADING = (
  <View style={FULL_FLEX_CENTER_ALL}>
    <ActivityIndicator color={PRIMARY} />
  </View>
);

/** The page is tried again by itself. */
const Failure = () => (
  <View style={[FULL_FLEX_CENTER_ALL, styles.failure]}>
    <Feather name="alert-triangle" size={30} color="black" />
    <Text style={styles.text}>{sentences.errorContent}</Text>
  </View>
);

/** A page from the service, such as the terms. */
export function ServicePage({ address, title }: { address: string; title: string }) {
  return <WebView address={address} title={title} loading={LOADING} error={<Failure />} style={styles.page} />;
}

const styles = StyleSheet.create({
  page: { backgroundColor: 'white' },
  failure: { gap: MARGIN_V, padding: MARGIN_H_MEDIUM },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
