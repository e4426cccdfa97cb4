import { debounce } from 'es-toolkit';
import { useEffect, useRef, useState } from 'react';
import { useOperation } from 'common-components/registries';
import { TIME_SEC } from 'zelto-app-base/model/domain';

/** A longer pause means that typing starts again, in ms. */
const PAUSE = 500;
/** How often to report ongoing typing. */
const REPEAT_INTERVAL = 10 * TIME_SEC;

/** Tells the others in a conversation when the user starts and stops typing. The conversation must not change. */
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
