import type { GetState, RootState } from 'zelto-app-base/store/types';
import type { Form } from './state';

/** Followed by a colon and a post's id: the composer for comments on the post. */
export const FORM_COMMENT_INPUT = 'FORM_COMMENT_INPUT';
/** The comments on all posts that are not sent yet, by the ids that this phone gave them. */
export const FORM_UNSENT_COMMENTS = 'FORM_UNSENT_COMMENTS';
/** Followed by a colon and a comment's id: the user's edited text that the service hasn't accepted. */
const FORM_COMMENT_EDIT = 'FORM_COMMENT_EDIT';
/** Followed by a colon and the id of a conversation, a topic or a message with replies: the composer of that list. */
export const FORM_CHAT_INPUT = 'FORM_CHAT_INPUT';
/** The messages of all conversations that are not sent yet. */
export const FORM_UNSENT_MESSAGES = 'FORM_UNSENT_MESSAGES';
/** The user's reactions that the service hasn't confirmed, by the ids that this phone gave them. */
export const FORM_UNSENT_REACTIONS = 'FORM_UNSENT_REACTIONS';
/** The unfinished messages of all conversations, by the place they would be sent to. */
export const FORM_CHAT_DRAFTS = 'FORM_CHAT_DRAFTS';
/** Changes to the user's profile that the service hasn't accepted. */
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

/** Reads a form from `getState` if given, otherwise from `state`. Returns an empty record if there is no such form. */
export function getForm(id: string | null | undefined, getState?: GetState | null, state?: RootState | null): Form {
  if (!id) return NO_FORM;
  const { forms } = (getState ? getState() : state)?.formState ?? {};
  return forms?.[id] ?? NO_FORM;
}

const formIdOf = (prefix: string, id: string | null | undefined) => (id ? `${prefix}:${id}` : null);

export const getChatFormId = (threadId: string | null | undefined) => formIdOf(FORM_CHAT_INPUT, threadId);

export const getCommentFormId = (postId: string | null | undefined) => formIdOf(FORM_COMMENT_INPUT, postId);

export const getCommentEditFormId = (commentId: string) => formIdOf(FORM_COMMENT_EDIT, commentId);

/** Whether the form is for writing or editing a comment. */
export const isCommentForm = (id: string) =>
  [FORM_COMMENT_INPUT, FORM_COMMENT_EDIT].some((prefix) => id.startsWith(`${prefix}:`));
