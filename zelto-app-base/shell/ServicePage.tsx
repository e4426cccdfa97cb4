import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Feather } from 'common-components/icons/iconSets';
import { PRIMARY } from 'common-components/theme/colors';
import { FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { WebView } from 'platform/webView';

const LOADING = (
  <View style={FULL_FLEX_CENTER_ALL}>
    <ActivityIndicator color={PRIMARY} />
  </View>
);

const FAILED = (
  <View style={FULL_FLEX_CENTER_ALL}>
    <Feather name="alert-triangle" size={30} color="black" />
  </View>
);

/** A page from the service, such as the terms. */
export function ServicePage({ address, title }: { address: string; title: string }) {
  return <WebView address={address} title={title} loading={LOADING} error={FAILED} style={styles.page} />;
}

const styles = StyleSheet.create({ page: { backgroundColor: 'white' } });
