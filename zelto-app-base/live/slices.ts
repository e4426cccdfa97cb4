/*
 * Registers the live state as `chatCamState`, stored through `toJs` and `fromJs`.
 */
import { addSlices } from 'zelto-app-base/store/addSlices';
import { chatCamStateReducer, fromJs, toJs } from './state';

export const liveSlices = { chatCamState: { reducer: chatCamStateReducer, stored: { toJs, fromJs } } };

addSlices(liveSlices);
