/*
 * Shows a line of text and a button that switches the setting for messages from strangers. The
 * decision has two parts: one is taken once at mount from the setting and the contact, the other
 * follows the store and covers friendship, following and whether the person has written. Because
 * the first part is frozen, pressing the button changes its label but does not remove the warning.
 * The text comes from the given message, which may name a room as the place where the stranger
 * comes from.
 */
import { memo, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { useOperation } from 'common-components/registries';
import { PRIMARY, PRIMARY_DARK, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { CONVERSATION_SOURCE_TYPE_ROOM } from 'zelto-app-base/model/domain';
import type { MessageIndexEntry } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { isAllowedStrangerChat } from 'zelto-app-base/settings/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

interface StrangerChatWarningProps {
  /** Id of the stranger. */
  id: string;
  /** One of their messages, which tells where they come from. */
  messageId?: string;
  style?: StyleProp<ViewStyle>;
}

/** Whether the conversation contains a message or reply by this person. */
function hasWritten(state: RootState, { id, messageId }: StrangerChatWarningProps): boolean {
  const messages = selectMessages(state);
  const threads = selectMessageThreads(state);
  // A thread that is not in the store counts as empty, so the search finds nothing there and does
  // not fail.
  const rowsOf = (threadId = '') => threads.get(threadId)?.messageIds ?? [];
  // A row counts if the message is theirs, or if it is a thread with such a row at any depth. For
  // example, when the user's own 'hello' has a reply by 'tuan', the owner of 'hello' does not
  // match, but the search through its replies does.
  const isTheirs = (row: MessageIndexEntry): boolean =>
    messages.get(row.id)?.ownerId === id || (row.type === 'thread' && rowsOf(row.id).some(isTheirs));
  // The given message only leads to its conversation; all rows of that conversation are searched,
  // not just this one.
  return rowsOf(messages.get(messageId ?? '')?.conversationId).some(isTheirs);
}

/**
 * Returns a string, so the selector that calls this causes a redraw only when the wording changes.
 */
function describe(state: RootState, messageId?: string): string {
  const source = selectMessages(state).get(messageId ?? '')?.source;
  const { formatString, messageFromStrangerInRoomWarning, messageFromStrangerWarning } = commonSentences;
  if (source?.type !== CONVERSATION_SOURCE_TYPE_ROOM) return messageFromStrangerWarning;
  const room = selectConversations(state)?.get(source.id ?? '')?.title;
  // The space travels with the title: "Mèo" is inserted as " Mèo" and an unknown room as nothing,
  // so there is no gap before the full stop.
  return formatString(messageFromStrangerInRoomWarning, room ? ` ${toInlineText(room)}` : '');
}

/**
 * Offers to block messages from strangers after one has written. Stays visible after a change, so that the user can
 * undo it.
 */
export const StrangerChatWarning = memo(function StrangerChatWarning(props: StrangerChatWarningProps) {
  const { id, messageId, style } = props;
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(id));
  const isAllowed = useSelector(isAllowedStrangerChat);
  const text = useSelector((state: RootState) => describe(state, messageId));
  // State without a setter, so the answer from the first render is kept. Computing it on each
  // render would hide the warning as soon as the user blocks strangers, and with it the button to
  // undo that. A contact that is not loaded yet does not rule the warning out.
  const [isNeeded] = useState(isAllowed && !contact?.isChatContact);
  // The frozen answer is checked first, which spares the walk through all messages on each store
  // change when no warning can appear.
  const hasMessages = useSelector((state: RootState) => isNeeded && hasWritten(state, props));
  const allowStrangers = useOperation('changeStrangerChatEnable');
  // These conditions follow the store, so the warning disappears once the user follows the person
  // or becomes a friend. The return has to stay below all hooks, which must run in the same order
  // on each render.
  if (!isNeeded || !hasMessages || !contact || contact.isFriend || contact.following) return null;
  // The label describes blocking and the operation takes permission, so the two look reversed:
  // while strangers are allowed, the button says "turn on" and passes false.
  return (
    <View style={[styles.row, style]}>
      <Text style={styles.text}>{text}</Text>
      <BorderedButton
        text={isAllowed ? commonLabels.turnOn : commonLabels.turnOff}
        textColor="white"
        backgroundColor={PRIMARY}
        borderColor={PRIMARY_DARK}
        style={styles.button}
        onPress={() => void allowStrangers(!isAllowed)}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  row: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    columnGap: MARGIN_H,
    paddingHorizontal: 2 * MARGIN_H,
    paddingVertical: MARGIN_V,
  },
  text: { ...FLATTEN_STYLES.captionText, flex: 1, lineHeight: 17, color: TEXT_BLACK_PRIMARY },
  button: { minWidth: 56 },
});
