import { useEffect, useEffectEvent, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { onAppState } from 'platform/system';
import { FORM_CHAT_DRAFTS, getForm } from 'zelto-app-base/forms/selectors';
import { APP_STATE_ACTIVE } from 'zelto-app-base/model/appConstants';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { isLogin, selectPerson } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { keepWriting } from './keepWriting';

const readDraft = (state: RootState, place: string) =>
  (lookUp(getForm(FORM_CHAT_DRAFTS, null, state), place) as string | undefined) ?? '';

/**
 * Keeps the draft for one place. The field keeps the text itself; the form gets it when the user pauses or the field or
 * page may be closed. `onOutdated` is called when the user has continued or sent the message on another screen of the
 * same place.
 */
export function useChatDraft(place: string, onOutdated: () => void) {
  const { getState } = useStore<RootState>();
  const changeFormValue = useOperation('changeFormValue');
  const flushReduxStore = useOperation('flushReduxStore');
  const [draft] = useState(() => {
    const beginning = readDraft(getState(), place);
    let text = beginning;
    let kept = beginning;
    const writer = selectPerson(getState());
    const keep = keepWriting(() => {
      // the draft waits for its author, so keep it away from another user who has signed in meanwhile
      if (isLogin(getState()) && selectPerson(getState()) !== writer) return;
      kept = text;
      changeFormValue(FORM_CHAT_DRAFTS, place, text || undefined);
      flushReduxStore();
    });
    return {
      /** The initial text. */
      beginning,
      /** Returns whether the text has changed. */
      change(written: string): boolean {
        if (written === text) return false;
        text = written;
        keep();
        return true;
      },
      keepNow: keep.flush,
      isKept: () => Boolean(readDraft(getState(), place)),
      isOutdated: (stored: string) => stored !== kept && text === kept,
    };
  });
  const stored = useSelector((state: RootState) => readDraft(state, place));
  const compare = useEffectEvent(() => draft.isOutdated(stored) && onOutdated());
  useEffect(() => void compare(), [stored]);
  useEffect(() => {
    const leaving = onAppState((state) => state !== APP_STATE_ACTIVE && draft.keepNow());
    return () => {
      leaving.remove();
      draft.keepNow();
    };
  }, [draft]);
  return draft;
}
