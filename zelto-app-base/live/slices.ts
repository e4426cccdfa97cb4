import { addSlices } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { chatCamStateReducer, fromJs, reset, toJs } from './state';

export const liveSlices = { chatCamState: { reducer: chatCamStateReducer, stored: { toJs, fromJs } } };

addSlices(liveSlices);
// restores who may watch, before the user can go live
store.dispatch(reset());
