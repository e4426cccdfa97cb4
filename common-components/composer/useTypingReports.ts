import { debounce } from 'es-toolkit';
import { useEffect, useRef, useState } from 'react';
import { useOperation } from 'common-components/registries';
import { TIME_SEC } from 'zelto-app-base/model/domain';

/** After a pause of this length the user begins to type anew, in ms. */
const PAUSE = 500;
/** The others are told again this often while it goes on. */
const REPEAT_INTERVAL = 10 * TIME_SEC;

/** Tells the others in a conversation, which stays the same, that the user writes there, and when that ends. */
export function useTypingReports(conversationId: string) {
  const notify = useOperation('notifyChatTyping');
  const times = useRef({ typed: -Infinity, told: -Infinity });
  const stop = () => void notify(conversationId, false);
  const [stopSoon] = useState(() => debounce(stop, TIME_SEC));
  useEffect(() => () => stopSoon.flush(), [stopSoon]);

  function type() {
    const now = Date.now();
    const { typed, told } = times.current;
    const isNew = now - typed >= PAUSE || now - told >= REPEAT_INTERVAL;
    times.current = { typed: now, told: isNew ? now : told };
    if (isNew) void notify(conversationId, true);
    stopSoon();
  }
  return { type, stop };
}
