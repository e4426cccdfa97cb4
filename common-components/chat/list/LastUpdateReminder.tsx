/*
 * Shows a small label with the time of the last activity, but only for a conversation that has
 * been quiet long enough. The selector does all the deciding and returns either a time or
 * undefined, so the component redraws only when that value changes. The age is worked out when the
 * store changes or the component renders, not by a timer here.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BLACK_60 } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, PADDING_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { currentTime } from 'platform/clock';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { CONVERSATION_LAST_UPDATE_TIME_REMIND } from 'zelto-app-base/model/appConstants';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Exactly at the limit already counts as old.
 */
const isOld = (time: number) => currentTime() - time >= CONVERSATION_LAST_UPDATE_TIME_REMIND;

/** Time of the last activity if the conversation has been quiet for a day. */
function selectOldTime(state: RootState, conversationId: string): number | undefined {
  const conversation = selectConversations(state)?.get(conversationId);
  if (!conversation) return undefined;
  const { updateTime } = conversation;
  // The result below is never earlier than updateTime, so if that is recent the answer is settled
  // without looking at the messages.
  if (!isOld(updateTime)) return undefined;
  const lastMessageId = selectMessageThreads(state).get(conversationId)?.lastMessageId ?? '';
  // The later of the two times counts. With a limit of one day, an update 30 hours ago and a
  // message 2 hours ago give 2 hours, and no label is shown. A missing message counts as 0 and
  // leaves updateTime in place.
  const time = Math.max(updateTime, selectMessages(state).get(lastMessageId)?.createdTimeMs ?? 0);
  return isOld(time) ? time : undefined;
}

/** Shows how long a conversation has been quiet. */
export function LastUpdateReminder({ conversationId }: { conversationId: string }) {
  const time = useSelector((state: RootState) => selectOldTime(state, conversationId));
  // Covers an unknown conversation as well as one with recent activity.
  if (!time) return null;
  return (
    <View style={styles.label}>
      <Text style={styles.text}>
        {commonLabels.lastUpdate}: <TimeText time={time} style={null} disabled />
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  label: { paddingHorizontal: PADDING_H, paddingVertical: 2, borderRadius: BORDER_RADIUS_LARGE, backgroundColor: BLACK_60 },
  text: { ...FLATTEN_STYLES.captionText, color: 'white' },
});
