import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import { BORDER, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H_MEDIUM, MARGIN_V, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_BOLD_ITALIC_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { LastUpdateReminder } from './LastUpdateReminder';
import type { MessageListProps } from './MessageList';
import type { MessagePages } from './useMessagePages';

/** How long messages are kept. */
function Tip({ isTopic }: { isTopic: boolean }) {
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

/** What stands above the oldest message. */
export function OldestEnd({ topicId, topTipHidden, pages }: MessageListProps & { pages: MessagePages }) {
  return (
    <>
      {topTipHidden ? null : <Tip isTopic={Boolean(topicId)} />}
      {pages.hasFailed ? <LoadFailure load={pages.load} /> : null}
      {pages.isLoading ? <LoadingPlaceholder style={styles.loading} /> : null}
    </>
  );
}

/** What stands below the newest message. */
export function NewestEnd(props: MessageListProps) {
  const { conversationId, lastUpdateTimeHidden = false, bottomGapMinHeight = 3 * MARGIN_V, ListHeaderComponent } = props;
  const threadId = getThreadId(props)!;
  const isEmpty = useSelector((state: RootState) => !selectMessageThreads(state).get(threadId)?.messageIds.length);
  return (
    <View style={[styles.newestEnd, { minHeight: bottomGapMinHeight }]}>
      {lastUpdateTimeHidden || isEmpty ? null : <LastUpdateReminder conversationId={conversationId} />}
      {ListHeaderComponent?.(props)}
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
  tipText: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  link: { ...FONT_WEIGHT_BOLD_ITALIC_STYLE, textDecorationLine: 'underline' },
  loading: { minHeight: 48 },
  newestEnd: { alignItems: 'center' },
});
