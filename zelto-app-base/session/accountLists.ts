/*
 * Starts the loading that follows a sign-in and waits for none of it. Contacts and suggestions are
 * requested at once, the rest when the app is idle, and a caller cannot tell when anything has
 * finished.
 */
import { whenIdle } from 'platform/idle';
import { chat } from 'zelto-app-base/chat/feature';
import { FORM_UNSENT_PROFILE } from 'zelto-app-base/forms/selectors';
import { getChatContactList, getFriendSuggestions } from 'zelto-app-base/people/operations';
import { rooms } from 'zelto-app-base/rooms/feature';
import { feature } from 'zelto-app-base/shell/features';
import type { ThunkAction } from 'zelto-app-base/store/types';

const reactions = feature(() => import('zelto-app-base/reactions/unsent'));
const unsent = feature(() => import('zelto-app-base/people/profile/unsent'));

/** Loads the conversations, rooms and friend suggestions of a signed-in user. Guests have none. */
export function loadAccountLists(): ThunkAction<void> {
  return (dispatch, getState) => {
    // chat scripts must not delay the first post
    whenIdle(() => {
      void dispatch(chat('refreshConversations')());
      void dispatch(rooms('loadRooms')());
      void dispatch(reactions('sendUnsentReactions')());
    });
    void dispatch(getChatContactList({ refresh: true }));
    void dispatch(getFriendSuggestions(20, true));
    // The key exists only while a form with an unsent profile is stored, so other users never need
    // the module that sends it.
    if (FORM_UNSENT_PROFILE in getState().formState.forms) void dispatch(unsent('sendUnsentProfile')());
  };
}
