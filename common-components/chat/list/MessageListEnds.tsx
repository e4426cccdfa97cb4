/*
 * Draws what surrounds the messages of a list: OldestEnd goes above them and NewestEnd below them.
 * OldestEnd takes its data from props, including the loading state and retry function of the
 * message pages. NewestEnd also looks up the partner of the conversation in the store, because
 * that decides whether the stranger warning is shown. Each part appears under its own condition,
 * so several can be visible together.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { StrangerChatWarning } from 'common-components/chat/StrangerChatWarning';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import { BORDER, noteColor } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H_MEDIUM, MARGIN_V, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_BOLD_ITALIC_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { LastUpdateReminder } from './LastUpdateReminder';
import { LISTED } from './ListedMessage';
import type { MessageListProps } from './MessageList';
import { MessageListItem } from './MessageListItem';
import type { MessagePages } from './useMessagePages';
import type { RowSettings } from './useRowSettings';

/** Explains how long messages are kept. */
function Tip({ isTopic }: { isTopic: boolean }) {
  // The operation comes from the registry, and its result is discarded with void, so nothing here
  // waits for it or handles its outcome.
  const openLearnMore = useOperation('openLearnMore');
  return (
    <View style={styles.tip}>
      <Text style={styles.tipText}>
        {isTopic ? commonHints.messageInTopicConversationHint : commonHints.messageInConversationHint}{' '}
        <PressableText style={styles.link} onPress={() => void openLearnMore({ purpose: 'chat-messages' })}>
          {commonLabels.learnMore}
        </PressableText>
      </Text>
    </View>
  );
}

interface OldestEndProps {
  /** In a conversation that mentions the user: the message whose replies are listed. */
  mentionId?: string;
  /**
   * Only selects the wording of the tip.
   */
  isTopic: boolean;
  /**
   * Has no effect if mentionId is set, because the tip is left out then anyway.
   */
  topTipHidden?: boolean;
  /**
   * Spread before the explicit props of the mentioned message, so those win over settings of the
   * same name.
   */
  rowSettings: RowSettings;
  pages: MessagePages;
}

/** The content above the oldest message. */
export function OldestEnd({ mentionId, isTopic, topTipHidden = false, rowSettings, pages }: OldestEndProps) {
  // From top to bottom: the mentioned message or the tip, then a failure, then the placeholder.
  // The mentioned message and the tip exclude each other. The message is drawn without isThread
  // and without the link to its replies, since the list below already consists of them. Failure
  // and placeholder are checked separately, so both appear if pages reports both.
  return (
    <>
      {mentionId ? (
        <MessageListItem
          {...rowSettings}
          messageId={mentionId}
          topicPickerHidden
          readMoreHidden
          mergeThreadButtonHidden
          style={LISTED}
        />
      ) : null}
      {mentionId || topTipHidden ? null : <Tip isTopic={isTopic} />}
      {pages.hasFailed ? <LoadFailure load={pages.load} /> : null}
      {pages.isLoading ? <LoadingPlaceholder style={styles.loading} /> : null}
    </>
  );
}

interface NewestEndProps {
  /**
   * The complete props of the list, because ListHeaderComponent receives them as its argument.
   */
  list: MessageListProps;
  /** Id of the newest message; undefined if the list is empty. */
  lastId?: string;
}

/** The content below the newest message. */
export function NewestEnd({ list, lastId }: NewestEndProps) {
  // Both parts are shown unless the list hides them explicitly.
  const { conversationId, lastUpdateTimeHidden = false, strangerWarningHidden = false } = list;
  const partnerId = useSelector((state: RootState) => selectPartnerId(state, conversationId));
  // A bottomGapMinHeight of 0 is kept, and only a missing one falls back to 3 * MARGIN_V. In an
  // empty list the reminder is left out, but the stranger warning can still appear, with an
  // undefined messageId. ListHeaderComponent ends up at the bottom despite its name. It is called
  // as a plain function, so hooks inside it would count as hooks of NewestEnd and must not come
  // and go between renders.
  return (
    <View style={[styles.newestEnd, { minHeight: list.bottomGapMinHeight ?? 3 * MARGIN_V }]}>
      {lastUpdateTimeHidden || !lastId ? null : <LastUpdateReminder conversationId={conversationId} />}
      {strangerWarningHidden || !partnerId ? null : <StrangerChatWarning id={partnerId} messageId={lastId} />}
      {list.ListHeaderComponent?.(list)}
    </View>
  );
}

const styles = StyleSheet.create({
  tip: {
    margin: MARGIN_H_MEDIUM,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
  },
  tipText: { ...FLATTEN_STYLES.captionText, color: noteColor(), textAlign: 'center' },
  link: { ...FONT_WEIGHT_BOLD_ITALIC_STYLE, textDecorationLine: 'underline' },
  loading: { minHeight: 48 },
  newestEnd: { alignItems: 'center' },
});
