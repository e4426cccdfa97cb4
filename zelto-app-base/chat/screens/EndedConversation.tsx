/*
 * Works out from the store why a conversation is over for the user, and draws that reason as a
 * full page. Absence alone proves nothing, as data may still be loading, so the hook remembers
 * what it has seen since mounting and reports a loss only after a presence. Callers use the
 * returned sentence both as the test for an end and as the text to show.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Entypo } from 'common-components/icons/iconSets';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectConversations, selectTopics } from 'zelto-app-base/chat/conversations/selectors';
import { CONVERSATION_STATUS_DELETED } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';

/**
 * The reason why the user can't take part any more: the conversation or the topic was deleted, or the user was removed
 * while in the room.
 */
export function useConversationEnd(conversationId: string, topicId = ''): string | undefined {
  // Each selector picks out a single plain value, so other changes to the conversation cause no
  // render here.
  const isKnown = useSelector((state: RootState) => selectConversations(state)?.has(conversationId));
  const status = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.status);
  const attending = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.attending);
  const hasTopic = useSelector((state: RootState) => selectTopics(state)?.has(topicId));
  const [hasAttended, setAttended] = useState(false);
  const [hadTopic, setHadTopic] = useState(false);
  const [wasKnown, setKnown] = useState(false);
  // These three flags are set during rendering, which makes React render again at once with the
  // new value. The checks against the old value stop the loop, and no flag ever goes back to
  // false.
  if (isKnown && !wasKnown) setKnown(true);
  if (attending && !hasAttended) setAttended(true);
  if (hasTopic && !hadTopic) setHadTopic(true);
  // a refreshed list no longer contains it
  const isGone = wasKnown && !isKnown;
  // A deleted status counts at once, even on the first render. Deletion is tested first, so it
  // wins over a lost topic or attendance.
  if (isGone || status === CONVERSATION_STATUS_DELETED) return sentences.conversationIsDeleted;
  if (hadTopic && !hasTopic) return sentences.topicIsDeleted;
  // Attendance going from true to false gives the sentence. False from the start gives undefined,
  // and so does a missing value, because only an explicit false counts.
  return hasAttended && attending === false ? sentences.noLongerInRoom : undefined;
}

/** Replaces a conversation that the user can't take part in any more. */
export function EndedConversation({ reason }: { reason: string }) {
  return (
    <View style={styles.page}>
      <Entypo name="emoji-sad" size={84} color={TEXT_BLACK_HINT_DISABLE} />
      <Text style={styles.text}>{reason}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: 2 * MARGIN_V, paddingHorizontal: MARGIN_H_LARGE },
  text: { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
