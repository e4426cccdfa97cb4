/*
 * Hands the reducers for rooms, dating and invitations to the store as soon as the module is
 * imported.
 */
import { addSlices } from 'zelto-app-base/store/addSlices';
import { datingStateReducer } from './dating/state';
import { invitationStateReducer } from './invitations/state';
import { roomStateReducer } from './state';

export const roomSlices = {
  roomState: { reducer: roomStateReducer },
  datingState: { reducer: datingStateReducer },
  invitationState: { reducer: invitationStateReducer },
};

addSlices(roomSlices);
