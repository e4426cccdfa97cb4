import { OrderedSet } from 'immutable';
import {
  CONVERSATION_CATEGORY_ALL,
  CONVERSATION_CATEGORY_RECENT,
  CONVERSATION_CATEGORY_SYSTEMS,
  type ConversationCategory,
} from 'zelto-app-base/model/domain';
import type { StoreAction } from 'zelto-app-base/store/types';

/**
 * The ids of the rooms in each category, in the order of the service. The rooms themselves are stored as conversations.
 */
type RoomState = Readonly<Partial<Record<ConversationCategory, OrderedSet<string>>>>;

export const ADD_ROOMS = 'ROOM_ACTIONS/ADD_ROOMS';

interface AddedRooms {
  category: ConversationCategory;
  roomIds?: string[];
  /** Whether to replace the current list. */
  refresh: boolean;
}

export type RoomAction = { type: typeof ADD_ROOMS } & AddedRooms;

export const addRooms = ({
  category = CONVERSATION_CATEGORY_ALL,
  roomIds,
  refresh = false,
}: Partial<AddedRooms>): RoomAction => ({ type: ADD_ROOMS, category, roomIds, refresh });

const initialState: RoomState = {
  [CONVERSATION_CATEGORY_ALL]: OrderedSet(),
  [CONVERSATION_CATEGORY_RECENT]: OrderedSet(),
  [CONVERSATION_CATEGORY_SYSTEMS]: OrderedSet(),
};

export function roomStateReducer(state = initialState, action: StoreAction): RoomState {
  if (action.type !== ADD_ROOMS || !action.category) return state;
  const { category, roomIds = [], refresh } = action;
  const listed = (!refresh && state[category]) || OrderedSet<string>();
  return { ...state, [category]: listed.union(roomIds) };
}
