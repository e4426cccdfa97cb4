import { debounce } from 'es-toolkit';
import { useEffect, useState } from 'react';
import { useDispatch } from 'react-redux';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { Dispatch } from 'zelto-app-base/store/types';
import { type ProfileFields, sendProfile } from './unsent';

/** Scrolling the calendar's wheels changes the date many times. */
const BIRTHDAY_PAUSE = 5 * TIME_SEC;

/** Sends each change of the form at once, but a birthday only after a pause or when the form closes. */
export function useProfileSender(onRefused: (fields: ProfileFields) => void) {
  const dispatch = useDispatch<Dispatch>();
  const [sender] = useState(() => {
    const send = async (fields: ProfileFields) => {
      if (await dispatch(sendProfile(fields))) onRefused(fields);
    };
    return { send, sendBirthday: debounce((dateOfBirth: string) => send({ dateOfBirth }), BIRTHDAY_PAUSE) };
  });
  useEffect(() => () => sender.sendBirthday.flush(), [sender]);
  return sender;
}
