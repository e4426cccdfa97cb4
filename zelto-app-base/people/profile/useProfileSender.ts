import { debounce, omitBy } from 'es-toolkit';
import { useEffect, useState } from 'react';
import { useDispatch } from 'react-redux';
import { onConnection } from 'platform/network';
import { toIsoDate } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { Dispatch } from 'zelto-app-base/store/types';
import { type ProfileChanges, updateAccountInfo } from './operations';

/** Whoever turns the calendar's wheels passes many days. */
const BIRTHDAY_PAUSE = 5 * TIME_SEC;

function createSender(dispatch: Dispatch) {
  /** What the service has not confirmed. */
  let unconfirmed: ProfileChanges = {};

  function send(changes: ProfileChanges): void {
    unconfirmed = { ...unconfirmed, ...changes };
    const confirm = () => {
      unconfirmed = omitBy(unconfirmed, (value, name) => value === changes[name]);
    };
    void dispatch(updateAccountInfo(changes, confirm));
  }
  return {
    send,
    sendAgain: () => send(unconfirmed),
    sendBirthday: debounce((birthday: number) => {
      send({ dateOfBirth: toIsoDate(birthday) ?? undefined });
    }, BIRTHDAY_PAUSE),
  };
}

/**
 * Sends each change of a form at once, and a birthday when it stands still or the form goes. What got lost is sent again
 * over the next connection, since the form shows it as if it were known.
 */
export function useProfileSender() {
  const dispatch = useDispatch<Dispatch>();
  const [sender] = useState(() => createSender(dispatch));
  useEffect(() => onConnection(({ connected }) => connected && sender.sendAgain()), [sender]);
  useEffect(() => () => sender.sendBirthday.flush(), [sender]);
  return sender;
}
