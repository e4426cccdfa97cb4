import { addSlices } from 'zelto-app-base/store/reducer';
import { datingStateReducer } from './dating/state';
import { roomStateReducer } from './state';

export const roomSlices = {
  roomState: { reducer: roomStateReducer },
  datingState: { reducer: datingStateReducer },
};

addSlices(roomSlices);
