import { isEmptyObject, isEqual, omitBy } from 'es-toolkit';
import { onConnection } from 'platform/network';
import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import { FORM_UNSENT_PROFILE, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue, clearForm } from 'zelto-app-base/forms/state';
import { GENDER_FEMALE, GENDER_MALE, type Gender } from 'zelto-app-base/model/domain';
import type { Contact } from 'zelto-app-base/people/state';
import { ApiError, isRefusal } from 'zelto-app-base/service-client/request';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import type { Operation, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { updateAccountInfo } from './operations';

/** The values shown in the profile form. */
export interface ProfileFields extends Pick<Contact, 'name' | 'interests' | 'dateOfBirth'> {
  sex?: string;
}

/** Changes that the service hasn't confirmed yet. */
export const selectUnsent = (state: RootState): ProfileFields => getForm(FORM_UNSENT_PROFILE, null, state).fields ?? {};

const keepUnsent = (fields: ProfileFields) =>
  isEmptyObject(fields) ? clearForm(FORM_UNSENT_PROFILE) : changeValue(FORM_UNSENT_PROFILE, 'fields', fields);

/** Removes the sent fields, except those that have changed again since. */
export const leaveOut = (fields: ProfileFields, sent: ProfileFields): ProfileFields =>
  omitBy(fields, (value, name) => isEqual(value, sent[name]));

const toFlags = (interests: readonly string[]): Record<Gender, 0 | 1> => ({
  male: interests.includes(GENDER_MALE) ? 1 : 0,
  female: interests.includes(GENDER_FEMALE) ? 1 : 0,
});

const toChanges = ({ name, sex, interests, dateOfBirth }: ProfileFields) => ({
  name,
  sex: sex as Gender | undefined,
  interests: interests && toFlags(interests),
  dateOfBirth,
});

/**
 * Sends changed fields. Lost changes are kept and sent again; for refused ones the user sees an error. Returns whether the
 * service has refused them.
 */
export function sendProfile(fields: ProfileFields): Operation<boolean> {
  return async (dispatch, getState) => {
    dispatch(keepUnsent({ ...selectUnsent(getState()), ...fields }));
    const answer = await dispatch(updateAccountInfo(toChanges(fields)));
    const isFailed = answer instanceof ApiError;
    if (!answer || (isFailed && !isRefusal(answer))) return false;
    dispatch(keepUnsent(leaveOut(selectUnsent(getState()), fields)));
    if (isFailed) informOfRefusal(answer);
    return isFailed;
  };
}

/** Does nothing for guests: the changes wait for the user who made them. */
export function sendUnsentProfile(): ThunkAction<void> {
  return (dispatch, getState) => {
    const fields = selectUnsent(getState());
    if (isLogin(getState()) && !isEmptyObject(fields)) void dispatch(sendProfile(fields));
  };
}

onConnection(({ connected }) => {
  if (connected) store.dispatch(sendUnsentProfile());
});
