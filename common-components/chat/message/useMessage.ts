/*
 * Reads one chat message from the store by id, and requests it through a registered operation when
 * the store lacks it.
 */
import { useEffect, useEffectEvent } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import type { ChatMessage } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** A message that another one refers to. Loads it once if it is missing. */
export function useMessage(id: string): ChatMessage | undefined {
  const message = useSelector((state: RootState) => selectMessages(state).get(id));
  const getChatMessageInfo = useOperation('getChatMessageInfo');
  // Reads the latest message without making it a dependency, so only a mount or a new id can send
  // a request.
  const ask = useEffectEvent(() => {
    if (!message) void getChatMessageInfo(id);
  });
  useEffect(() => ask(), [id]);
  return message;
}
