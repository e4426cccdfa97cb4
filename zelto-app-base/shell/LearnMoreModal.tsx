/*
 * Shows a page of rules in a web view, with a heading that is spoken and a bar below that closes
 * the modal. The `purpose` prop picks the page from a table; the table holds just the name of a
 * setting, and the address itself is read from the current settings at each render. The close
 * label runs its own countdown, so the page isn't drawn again every second.
 */
import { useEffect, useState } from 'react';
import { SafeAreaView, StyleSheet, Text, View } from 'react-native';
import { SpokenHeading } from 'common-components/dialogs/SpokenHeading';
import { TEXT_WHITE_HINT_DISABLE, TEXT_WHITE_PRIMARY } from 'common-components/theme/colors';
import { PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { H6_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import { spokenNames } from 'zelto-app-base/strings/spoken';
import { type AppBaseConfigs, getAppBaseConfigs } from './configuration';
import { ServicePage } from './ServicePage';

/**
 * Names of the settings that end in `Url`: `termUrl` stays in the union, while `countryCode`
 * becomes `never` and drops out. A misspelt address in the table below thus doesn't compile.
 */
type Address = { [Key in keyof AppBaseConfigs]: Key extends `${string}Url` ? Key : never }[keyof AppBaseConfigs];

/**
 * The key type includes undefined so that a missing purpose can be looked up as it is. That and an
 * unknown name find no entry, and the modal falls back to the terms.
 */
const PAGES = new Map<string | undefined, { address: Address; title: keyof typeof spokenNames.pages }>([
  ['hidden-comment', { address: 'learnMoreCommentUrl', title: 'hiddenComments' }],
  ['chat-messages', { address: 'learnMoreMessageUrl', title: 'messages' }],
  ['private-message', { address: 'learnMorePrivateMessageUrl', title: 'privateMessages' }],
  ['post-feed-policy', { address: 'learnMorePostFeedUrl', title: 'postRules' }],
  ['comment-feed-policy', { address: 'learnMoreCommentRulesUrl', title: 'commentRules' }],
]);

interface CloseLabelProps {
  /** How long the page must be open before it can be closed. */
  readTimeInSeconds?: number;
  onClose(): void;
}

function CloseLabel({ readTimeInSeconds = 0, onClose }: CloseLabelProps) {
  // The prop is just the starting value. Changing it while the modal is open doesn't restart the
  // countdown.
  const [secondsLeft, setSecondsLeft] = useState(readTimeInSeconds);
  // Each run waits for a single second, and the new number starts the next run: 3, 2, 1, 0, then
  // no more timers. The cleanup stops the pending one when the modal is closed from elsewhere.
  useEffect(() => {
    if (secondsLeft <= 0) return undefined;
    const timer = setTimeout(() => setSecondsLeft(secondsLeft - 1), TIME_SEC);
    return () => clearTimeout(timer);
  }, [secondsLeft]);

  const isWaiting = secondsLeft > 0;
  const color = isWaiting ? TEXT_WHITE_HINT_DISABLE : TEXT_WHITE_PRIMARY;
  return (
    <Touchable accessibilityRole="button" disabled={isWaiting} onPress={onClose}>
      <Text style={[H6_TEXT, { color }]} numberOfLines={1}>
        {isWaiting ? `${commonLabels.close} (${secondsLeft})` : commonLabels.close}
      </Text>
    </Touchable>
  );
}

export interface LearnMoreProps {
  /** Name of the page; by default the terms. */
  purpose?: string;
  readTimeInSeconds?: number;
}

/** Shows one of the pages that explain the rules. */
export class LearnMoreModal extends BaseScreen<LearnMoreProps> {
  /**
   * An arrow function in a field, because it is handed on as a callback and still needs `this`.
   */
  private readonly close = () => dismissModal(this.props.componentId);

  override getStatusBarStyle() {
    return 'light-content' as const;
  }

  override render() {
    const { purpose, readTimeInSeconds } = this.props;
    const page = PAGES.get(purpose);
    const address = getAppBaseConfigs()[page?.address ?? 'termUrl'];
    const title = page ? spokenNames.pages[page.title] : spokenLabels.terms;
    return (
      <SafeAreaView style={[styles.screen, DeviceInfo.hasModalCards && styles.card]}>
        <SpokenHeading text={title} />
        <ServicePage address={address} title={title} />
        <View style={styles.bar}>
          <CloseLabel readTimeInSeconds={readTimeInSeconds} onClose={this.close} />
        </View>
      </SafeAreaView>
    );
  }
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: 'black' },
  // the page already starts below the status bar
  card: { paddingTop: 0 },
  bar: { alignItems: 'center', paddingHorizontal: PADDING_H, paddingVertical: PADDING_V, backgroundColor: 'black' },
});
