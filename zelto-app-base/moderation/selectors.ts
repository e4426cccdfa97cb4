import { __POLICE_IDS__ } from 'zelto-app-base/model/testFlags';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Whether the user may keep people out of rooms and chats. */
export const isModerator = (state: RootState) => __POLICE_IDS__.includes(selectUserId(state) ?? '');
