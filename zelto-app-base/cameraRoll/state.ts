import { change } from 'zelto-app-base/model/change';
import type { Attachment } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';

/** A photo or video on the phone. Extra fields are kept as the phone provides them. */
export interface CameraRollPhoto extends Attachment {
  id: string;
  /** Address of the picture or of a preview. */
  uri: string;
  /** In milliseconds since the epoch. */
  creationDate: number;
}

interface CameraRollState {
  /** The newest photos, from the last load. */
  photos: readonly CameraRollPhoto[];
  /** When the user last looked at new photos, in ms. */
  lastSeen: number;
  /** Photos taken since `lastSeen`. */
  newPhotos: readonly CameraRollPhoto[];
}

export const ADD_PHOTOS = 'CAMERA_ROLL_ACTIONS/ADD_PHOTOS';
export const CHANGE_LAST_ACCESS_TIME = 'CAMERA_ROLL_ACTIONS/CHANGE_LAST_ACCESS_TIME';

export type CameraRollAction =
  | { type: typeof ADD_PHOTOS; photos?: readonly CameraRollPhoto[] }
  | { type: typeof CHANGE_LAST_ACCESS_TIME };

export function addCameraRollPhotos(photos: readonly CameraRollPhoto[]): CameraRollAction {
  return { type: ADD_PHOTOS, photos };
}

export function changeLastAccessCameraRollTime(): CameraRollAction {
  return { type: CHANGE_LAST_ACCESS_TIME };
}

const initialState: CameraRollState = { photos: [], lastSeen: Date.now(), newPhotos: [] };

const takenAfter = (photos: readonly CameraRollPhoto[], time: number) => photos.filter(({ creationDate }) => creationDate > time);

/** The photos belong to the phone, so they survive signing out. */
export function cameraRollStateReducer(state = initialState, action: StoreAction): CameraRollState {
  switch (action.type) {
    case ADD_PHOTOS: {
      const { photos = [] } = action;
      return change(state, { photos, newPhotos: state.lastSeen ? takenAfter(photos, state.lastSeen) : [] });
    }
    case CHANGE_LAST_ACCESS_TIME: {
      const lastSeen = Date.now();
      return { ...state, lastSeen, newPhotos: takenAfter(state.newPhotos, lastSeen) };
    }
    default:
      return state;
  }
}

type StoredCameraRoll = Partial<Pick<CameraRollState, 'lastSeen'>>;

export function toJs({ lastSeen }: CameraRollState): StoredCameraRoll {
  return { lastSeen };
}

export function fromJs({ lastSeen = 0 }: StoredCameraRoll): CameraRollState {
  return { ...initialState, lastSeen };
}
