import { addSlices } from 'zelto-app-base/store/reducer';
import { chatCamStateReducer, fromJs, toJs } from './state';

export const liveSlices = { chatCamState: { reducer: chatCamStateReducer, toJs, fromJs } };

addSlices(liveSlices);
