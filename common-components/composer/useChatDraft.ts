import { debounce } from 'es-toolkit';
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { onAppState } from 'platform/system';
import { FORM_CHAT_DRAFTS, getForm } from 'zelto-app-base/forms/selectors';
import { APP_STATE_ACTIVE } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { selectPerson } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/**
 * Keeps what is being written for one place, which stays the same. The text is the field's own: the form gets it when the
 * user pauses, and whenever the field or the page may go.
 */
export function useChatDraft(place: string) {
  const { getState } = useStore<RootState>();
  const changeFormValue = useOperation('changeFormValue');
  const flushReduxStore = useOperation('flushReduxStore');
  const [draft] = useState(() => {
    const beginning = (lookUp(getForm(FORM_CHAT_DRAFTS, getState), place) as string | undefined) ?? '';
    let text = beginning;
    const writer = selectPerson(getState());
    const keep = debounce(() => {
      // it isn't for whoever uses the phone next
      if (selectPerson(getState()) !== writer) return;
      changeFormValue(FORM_CHAT_DRAFTS, place, text || undefined);
      flushReduxStore();
    }, TIME_SEC);
    return {
      /** What the field begins with. */
      beginning,
      /** Answers whether the text is another one now. */
      change(written: string): boolean {
        if (written === text) return false;
        text = written;
        keep();
        return true;
      },
      keepNow: keep.flush,
    };
  });
  useEffect(() => {
    const leaving = onAppState((state) => state !== APP_STATE_ACTIVE && draft.keepNow());
    return () => {
      leaving.remove();
      draft.keepNow();
    };
  }, [draft]);
  return draft;
}
