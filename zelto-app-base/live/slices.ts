import { addSlices } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { chatCamStateReducer, fromJs, reset, toJs } from './state';

export const liveSlices = { chatCamState: { reducer: chatCamStateReducer, toJs, fromJs } };

addSlices(liveSlices);
// who may watch is restored now, before anybody goes live
store.dispatch(reset());
