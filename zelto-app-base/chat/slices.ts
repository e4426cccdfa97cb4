import { addSlices } from 'zelto-app-base/store/reducer';
import { messageStateReducer } from './messages/state';

export const chatSlices = {
  messageState: { reducer: messageStateReducer },
};

addSlices(chatSlices);
