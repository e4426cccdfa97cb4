import type { GetState, RootState } from 'zelto-app-base/store/types';
import type { Form } from './state';

/** With a colon and the post's id: the comment composer of a post. */
export const FORM_COMMENT_INPUT = 'FORM_COMMENT_INPUT';
/** With a colon and the comment's id: what the user has made of a comment of theirs and the service hasn't taken. */
const FORM_COMMENT_EDIT = 'FORM_COMMENT_EDIT';
/** With a colon and the id of a conversation, a topic, or a message whose replies are listed: the composer below that list. */
export const FORM_CHAT_INPUT = 'FORM_CHAT_INPUT';
/** What the user has written in any conversation and the service hasn't taken. */
export const FORM_UNSENT_MESSAGES = 'FORM_UNSENT_MESSAGES';
/** What the user has begun to write in any conversation, by the place where the message would go. */
export const FORM_CHAT_DRAFTS = 'FORM_CHAT_DRAFTS';
/** What the user has changed in their profile and the service hasn't taken. */
export const FORM_UNSENT_PROFILE = 'FORM_UNSENT_PROFILE';
export const FORM_LOGIN = 'FORM_LOGIN';
export const FORM_HOME_PAGE = 'FORM_HOME_PAGE';
export const FORM_LOADING = 'FORM_LOADING';
export const FORM_TOP_NOTIFICATION = 'FORM_TOP_NOTIFICATION';
export const FORM_INVITATION = 'FORM_INVITATION';
export const FORM_ACCOUNT_INFO = 'FORM_ACCOUNT_INFO';
export const FORM_DATING = 'FORM_DATING';
export const FORM_PLAY_IN_PLAY = 'from-play-in-play';

const NO_FORM: Form = Object.freeze({});

/** The form in the state that `getState` gives, or else in `state`; an empty record when there is none. */
export function getForm(id: string | null | undefined, getState?: GetState | null, state?: RootState | null): Form {
  if (!id) return NO_FORM;
  const { forms } = (getState ? getState() : state)?.formState ?? {};
  return forms?.[id] ?? NO_FORM;
}

const formIdOf = (prefix: string, id: string | null | undefined) => (id ? `${prefix}:${id}` : null);

export const getChatFormId = (threadId: string | null | undefined) => formIdOf(FORM_CHAT_INPUT, threadId);

export const getCommentFormId = (postId: string | null | undefined) => formIdOf(FORM_COMMENT_INPUT, postId);

export const getCommentEditFormId = (commentId: string) => formIdOf(FORM_COMMENT_EDIT, commentId);

/** Whether somebody writes a comment in it, or changes one. */
export const isCommentForm = (id: string) =>
  [FORM_COMMENT_INPUT, FORM_COMMENT_EDIT].some((prefix) => id.startsWith(`${prefix}:`));
