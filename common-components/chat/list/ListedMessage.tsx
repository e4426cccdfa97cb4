import { useCallback } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { isShared } from 'zelto-app-base/chat/messages/model/status';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import type { RootState } from 'zelto-app-base/store/types';
import { MessageListItem, type MessageListItemProps } from './MessageListItem';

export interface ListedMessageProps extends MessageListItemProps {
  conversationId: string;
  /** Id of the message above. */
  olderId?: string;
  /** Whether it is the newest message, next to the composer. */
  isLast: boolean;
}

/** Whether other messages can become replies to this one. */
export function selectCanHaveReplies(state: RootState, messageId: string | undefined): boolean {
  const { type, status } = selectMessages(state).get(messageId ?? '') ?? {};
  return messageId !== undefined && type !== MESSAGE_TYPE_SYSTEM && isShared(status);
}

/**
 * A message with the buttons that depend on its position: it can become a reply to the message above, and the newest
 * one has a reply field.
 */
export function ListedMessage({ conversationId, olderId, isLast, ...item }: ListedMessageProps) {
  const { listId } = item;
  const isBelowMessage = useSelector((state: RootState) => selectCanHaveReplies(state, olderId));
  const addChatMessageToThread = useOperation('addChatMessageToThread');
  const changeFormValue = useOperation('changeFormValue');
  const merge = useCallback(
    (messageId: string) => {
      if (!olderId) return;
      void addChatMessageToThread({ conversationId, messageId, threadId: olderId });
      changeFormValue(getChatFormId(listId), 'targetMessageId', olderId);
    },
    [conversationId, listId, olderId, addChatMessageToThread, changeFormValue],
  );
  return (
    <MessageListItem
      {...item}
      mergeThreadButtonHidden={item.mergeThreadButtonHidden || !isBelowMessage}
      fakeReplyInputHidden={item.fakeReplyInputHidden || !isLast}
      onMergeThreadButtonPress={merge}
      style={LISTED}
    />
  );
}

export const { LISTED } = StyleSheet.create({ LISTED: { marginHorizontal: MARGIN_H, marginVertical: MARGIN_V / 2 } });
