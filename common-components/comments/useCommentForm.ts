import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { shallowEqual, useSelector, useStore } from 'react-redux';
import { keepWriting } from 'common-components/composer/keepWriting';
import { useOperation } from 'common-components/registries';
import { onAppState } from 'platform/system';
import type { CommentDraft } from 'zelto-app-base/comments/drafts';
import { selectUnsentComments } from 'zelto-app-base/comments/selectors';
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
  const form = useSelector((state: RootState) => getForm(formId, null, state)) as CommentDraft;
  const unsent = useSelector((state: RootState) => selectUnsentComments(state, formId), shallowEqual);
  const changeFormValue = useOperation('changeFormValue');
  const changeComment = useOperation('changeComment');
  const postWrittenComment = useOperation('postWrittenComment');
  const takeBackComment = useOperation('takeBackComment');
  const { threadId, media, cid } = form;
  const message = form.message ?? '';
  /** The text in the field, and the one that the form had when both were last the same. */
  const text = useRef(message);
  const keptText = useRef(message);
  const lastLength = useRef(0);
  /** Determines whether the comment can be sent. */
  const [written, setWritten] = useState({ isBlank: isBlank(message), isTooLong: false });
  /** A new key resets the field to the text of the form. */
  const [beginning, setBeginning] = useState({ key: 0, message });

  function keepText() {
    keptText.current = text.current;
    const held = getForm(formId, getState) as CommentDraft;
    if ((held.message ?? '') !== text.current) changeComment(formId, { message: text.current });
  }
  const keepLater = useRef<ReturnType<typeof keepWriting>>(undefined);
  const leave = useEffectEvent(keepText);
  useEffect(() => {
    const leaving = onAppState((state) => state !== APP_STATE_ACTIVE && leave());
    return () => {
      leaving.remove();
      keepLater.current?.cancel();
      leave();
    };
  }, []);

  // The form also changes when a failed comment returns, and when the same post is open on another screen. The field follows
  // at once, because a letter typed in between would replace the returned text.
  const follow = useEffectEvent(() => {
    if (message === keptText.current || text.current !== keptText.current) return;
    text.current = message;
    keptText.current = message;
    setWritten({ isBlank: isBlank(message), isTooLong: false });
    setBeginning(({ key }) => ({ key: key + 1, message }));
  });
  useLayoutEffect(() => follow(), [message]);

  const isEmpty = written.isBlank && !media && !threadId;
  useLayoutEffect(() => {
    if (isEmpty && unsent.length) takeBackComment(formId);
  }, [isEmpty, unsent, formId, takeBackComment]);

  function changeText(changed: string, length: number): void {
    // the field also reports its initial text
    const isPasted = changed !== text.current && length - lastLength.current > LONGEST_TYPED;
    lastLength.current = length;
    text.current = changed;
    keepLater.current ??= keepWriting(keepText);
    keepLater.current();
    const now = { isBlank: isBlank(changed), isTooLong: maxLength > 0 && length > maxLength };
    const isSame = now.isBlank === written.isBlank && now.isTooLong === written.isTooLong;
    if (!isSame) setWritten(now);
    // a reply to another comment may take the place of a failed one at any moment
    if (!isSame || cid) keepText();
    const video = isPasted ? parseText(changed).youtubeLinks?.[0] : undefined;
    if (video) setMedia({ type: MEDIA_TYPE_VIDEO, url: video });
  }
  function setMedia(picked?: Attachment) {
    keepText();
    changeComment(formId, { media: picked });
  }

  return {
    threadId,
    media,
    unsent,
    beginning,
    changeText,
    setMedia,
    clearReply: () => changeFormValue(formId, 'threadId', undefined),
    hasText: !written.isBlank,
    canSend: !written.isTooLong && (!written.isBlank || Boolean(media)),
    send() {
      keepText();
      text.current = '';
      keptText.current = '';
      lastLength.current = 0;
      void postWrittenComment(formId, id);
    },
  };
}
