import { isPlainObject, mapValues, omit } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { change } from 'zelto-app-base/model/change';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { RESET_GLOBAL, TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  FORM_ACCOUNT_INFO,
  FORM_CHAT_DRAFTS,
  FORM_CHAT_INPUT,
  FORM_DATING,
  FORM_HOME_PAGE,
  FORM_INVITATION,
  FORM_LOADING,
  FORM_LOGIN,
  FORM_PLAY_IN_PLAY,
  FORM_TOP_NOTIFICATION,
  FORM_UNSENT_COMMENTS,
  isCommentForm,
} from './selectors';

/** User input that is shared between components and operations and stored across restarts. */
export interface Form {
  [field: string]: unknown;
  /** When the form last changed. */
  _updateTime_?: number;
}

type Forms = Readonly<Record<string, Form>>;

export interface FormState {
  forms: Forms;
}

export const CHANGE_VALUE = 'FORM_ACTION/CHANGE_VALUE';
export const CHANGE_VALUES = 'FORM_ACTION/CHANGE_VALUES';
export const CLEAR_FORM = 'FORM_ACTION/CLEAR_FORM';

/** Components without a conversation or post have no form id; their changes are ignored. */
type FormId = string | null | undefined;

export type FormAction =
  | { type: typeof CHANGE_VALUE; form: FormId; name: string; value: unknown }
  | { type: typeof CHANGE_VALUES; form: FormId; values: Record<string, unknown> | null | undefined }
  | { type: typeof CLEAR_FORM; form: FormId; sent?: object };

export function changeValue(form: FormId, name: string, value: unknown): FormAction {
  return { type: CHANGE_VALUE, form, name, value };
}

export function changeValues(form: FormId, values: Record<string, unknown> | null | undefined): FormAction {
  return { type: CHANGE_VALUES, form, values };
}

/** With the values that were `sent`, clears the form only if the user hasn't changed them since. */
export function clearForm(form: FormId, sent?: object): FormAction {
  return { type: CLEAR_FORM, form, sent };
}

const initialState: FormState = { forms: {} };

/** Merges the values into the form. Creates it if needed. */
function changeForm(state: FormState, id: string, values: Record<string, unknown>): FormState {
  const form = { ...state.forms[id], ...values, _updateTime_: currentTime() };
  return { ...state, forms: { ...state.forms, [id]: form } };
}

const MAX_FORM_AGE = 5 * TIME_HOUR;

const FLEETING_FORMS = new Set([
  FORM_LOADING,
  FORM_HOME_PAGE,
  FORM_TOP_NOTIFICATION,
  FORM_ACCOUNT_INFO,
  FORM_PLAY_IN_PLAY,
  FORM_DATING,
]);
/** Nobody clears these after use. */
const EXPIRING_FORMS = new Set([FORM_LOGIN, FORM_INVITATION]);

const CHAT_PREFIX = `${FORM_CHAT_INPUT}:`;

/**
 * Returns a filter for what the user has written, which stays until it is cleared. Includes the reply target of unfinished
 * messages.
 */
const findWritten =
  (forms: Forms) =>
  ([id, { message, media }]: [string, Form]): boolean => {
    if (id.startsWith(CHAT_PREFIX)) return Boolean(forms[FORM_CHAT_DRAFTS]?.[id.slice(CHAT_PREFIX.length)]);
    if (isCommentForm(id)) return Boolean(message || media);
    return !FLEETING_FORMS.has(id) && !EXPIRING_FORMS.has(id);
  };

const filterForms = (forms: Forms, isKept: (entry: [string, Form]) => boolean): Forms =>
  Object.fromEntries(Object.entries(forms).filter(isKept));

const getWritten = (forms: Forms) => filterForms(forms, findWritten(forms));

const outlivesLaunch = (id: string) => !FLEETING_FORMS.has(id) && !id.startsWith(CHAT_PREFIX);

/** Resets fields about a sign-in or a reply that was in progress. */
const endActivity = (form: Form): Form =>
  'useAccountKit' in form || 'isReplying' in form ? omit(form, ['useAccountKit', 'isReplying']) : form;

function trim(state: FormState): FormState {
  const now = currentTime();
  const isRecent = ({ _updateTime_ = 0 }: Form) => now - _updateTime_ <= MAX_FORM_AGE;
  const isWritten = findWritten(state.forms);
  // the home screen may already be open, and reports only once which card the user is on
  const isKept = ([id, form]: [string, Form]) =>
    id === FORM_HOME_PAGE || isWritten([id, form]) || (outlivesLaunch(id) && isRecent(form));
  const forms = filterForms(state.forms, isKept);
  return change(state, { forms: mapValues(forms, endActivity) });
}

const holds = (form: Form | undefined, values: object = {}) =>
  form !== undefined && Object.entries(values).every(([name, value]) => form[name] === value);

export function formStateReducer(state = initialState, action: StoreAction): FormState {
  switch (action.type) {
    case CHANGE_VALUE:
      return action.form && action.name ? changeForm(state, action.form, { [action.name]: action.value }) : state;
    case CHANGE_VALUES:
      return action.form && action.values ? changeForm(state, action.form, action.values) : state;
    case CLEAR_FORM:
      return action.form && holds(state.forms[action.form], action.sent)
        ? { ...state, forms: omit(state.forms, [action.form]) }
        : state;
    case RESET_GLOBAL:
      return { forms: getWritten(state.forms) };
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      return state;
  }
}

export const toJs = ({ forms }: FormState) => toEntries(forms);

export function fromJs(stored: object): FormState {
  const forms = fromEntries(stored) as Forms;
  const unsent = forms[FORM_UNSENT_COMMENTS];
  if (!unsent) return { forms };
  // the page that was sending them has ended
  const failed = mapValues(unsent, (comment) => (isPlainObject(comment) ? { ...comment, hasFailed: true } : comment));
  return { forms: { ...forms, [FORM_UNSENT_COMMENTS]: failed } };
}
