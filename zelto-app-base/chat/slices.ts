/*
 * Loading this module has side effects: it adds the chat reducers to the store, then calls
 * `countUnseenMessages`.
 */
import { addSlices } from 'zelto-app-base/store/addSlices';
import { requestStateReducer } from './conversations/requests/state';
import { conversationStateReducer } from './conversations/state';
import { micsStateReducer } from './conversations/trackings/state';
import { conversationScreenStateReducer } from './list/state';
import { messageStateReducer } from './messages/state';
import { countUnseenMessages } from './tabCounts';

/**
 * Each key names the root state property that its reducer fills, so renaming one breaks code that
 * reads it, such as `getState().messageState`.
 */
export const chatSlices = {
  conversationState: { reducer: conversationStateReducer },
  messageState: { reducer: messageStateReducer },
  micsState: { reducer: micsStateReducer },
  requestState: { reducer: requestStateReducer },
  conversationScreenState: { reducer: conversationScreenStateReducer },
};

addSlices(chatSlices);
countUnseenMessages();
