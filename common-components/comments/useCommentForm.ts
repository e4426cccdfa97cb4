import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { keepWriting } from 'common-components/composer/keepWriting';
import { useOperation } from 'common-components/registries';
import { onAppState } from 'platform/system';
import type { CommentForm } from 'zelto-app-base/comments/drafts';
import { getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import { APP_STATE_ACTIVE } from 'zelto-app-base/model/appConstants';
import { MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank, parseText } from 'zelto-app-base/model/text';
import type { RootState } from 'zelto-app-base/store/types';

/** A text that grows by more characters at once was pasted. */
const LONGEST_TYPED = 10;

/**
 * The comment that is being written for a post or comment. The field keeps the text itself; the form gets it when the
 * user pauses or the field may be closed. So typing redraws only the field.
 */
export function useCommentForm(id: string, maxLength = 0) {
  const formId = getCommentFormId(id) ?? '';
  const { getState } = useStore<RootState>();
  const form = useSelector((state: RootState) => getForm(formId, null, state)) as CommentForm;
  const changeFormValue = useOperation('changeFormValue');
  const postComment = useOperation('postComment');
  const takeBackComments = useOperation('takeBackComments');
  const flushReduxStore = useOperation('flushReduxStore');
  const text = useRef(form.message ?? '');
  /** Determines whether the comment can be sent. */
  const [written, setWritten] = useState({ isBlank: isBlank(form.message), isTooLong: false });
  /** A new key resets the field to the text of the form. */
  const [beginning, setBeginning] = useState({ key: 0, message: form.message });
  /** The text that was last written to the form. */
  const kept = useRef(form.message ?? '');
  const lastLength = useRef(0);
  const storeLater = useRef<ReturnType<typeof keepWriting>>(undefined);

  function keepText() {
    const held = (getForm(formId, getState) as CommentForm).message ?? '';
    kept.current = text.current;
    if (held !== text.current) changeFormValue(formId, 'message', text.current);
  }
  /** Called when the page may be closed at any time. */
  function storeNow() {
    keepText();
    flushReduxStore();
  }
  function setMedia(media?: Attachment) {
    changeFormValue(formId, 'media', media);
    storeNow();
  }
  const leave = useEffectEvent(keepText);
  useEffect(() => {
    const leaving = onAppState((state) => state !== APP_STATE_ACTIVE && leave());
    return () => {
      leaving.remove();
      storeLater.current?.cancel();
      leave();
    };
  }, []);

  function beginAnew() {
    const { message } = getForm(formId, getState) as CommentForm;
    text.current = message ?? '';
    kept.current = text.current;
    setWritten({ isBlank: isBlank(message), isTooLong: false });
    setBeginning(({ key }) => ({ key: key + 1, message }));
  }
  const takeBack = useEffectEvent(() => {
    if (takeBackComments(formId, text.current)) beginAnew();
  });
  useEffect(() => {
    if (form.sent?.length) takeBack();
  }, [form.sent]);

  const message = form.message ?? '';
  // the same post may be open twice, and the comment may be continued or sent there
  const follow = useEffectEvent(() => {
    if (message !== kept.current && text.current === kept.current) beginAnew();
  });
  useEffect(() => follow(), [message]);

  function changeText(changed: string, length: number): void {
    // the field also reports its initial text
    const isPasted = changed !== text.current && length - lastLength.current > LONGEST_TYPED;
    lastLength.current = length;
    text.current = changed;
    storeLater.current ??= keepWriting(storeNow);
    storeLater.current();
    const now = { isBlank: isBlank(changed), isTooLong: maxLength > 0 && length > maxLength };
    if (now.isBlank !== written.isBlank || now.isTooLong !== written.isTooLong) {
      setWritten(now);
      keepText();
    }
    const video = isPasted ? parseText(changed).youtubeLinks?.[0] : undefined;
    if (video) setMedia({ type: MEDIA_TYPE_VIDEO, url: video });
  }

  return {
    ...form,
    beginning,
    changeText,
    setMedia,
    clearReply: () => changeFormValue(formId, 'threadId', undefined),
    hasText: !written.isBlank,
    canSend: !written.isTooLong && (!written.isBlank || Boolean(form.media)),
    send() {
      const { threadId, media, cid, sentTime } = form;
      const draft = { threadId, message: text.current, media, cid, sentTime };
      text.current = '';
      kept.current = '';
      lastLength.current = 0;
      void postComment(formId, id, draft);
      flushReduxStore();
    },
  };
}
