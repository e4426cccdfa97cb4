/*
 * Remembers links from attachments under their url, with the time of their last use. An action
 * from checkIgnores brings the attachments to the reducer, which picks the web and video links;
 * toJs and fromJs convert the state for storage and back.
 */
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { MEDIA_TYPE_VIDEO, MEDIA_TYPE_WEB, type MediaType, TIME_DAY } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';

interface UsedLink {
  url: string;
  type: MediaType;
  createdTimeMs: number;
}

interface ClipboardState {
  /**
   * Links that the user posted recently, so that the app doesn't offer them again when it finds them in the clipboard.
   */
  history: Map<string, UsedLink>;
}

export const CHECK_IGNORE = 'CLIPBOARD_ACTION/CHECK_IGNORE';

export interface ClipboardAction {
  type: typeof CHECK_IGNORE;
  attachments?: readonly Attachment[];
}

export const checkIgnores = (attachments?: readonly Attachment[]): ClipboardAction => ({ type: CHECK_IGNORE, attachments });

/**
 * Applied only in fromJs, so links don't expire while the app runs. One used 6 days ago survives
 * loading, one used exactly 7 days ago doesn't.
 */
const MAX_AGE = 7 * TIME_DAY;

const initialState: ClipboardState = { history: Map() };

export function clipboardStateReducer(state = initialState, action: StoreAction): ClipboardState {
  if (action.type !== CHECK_IGNORE || !action.attachments?.length) return state;
  const createdTimeMs = currentTime();
  // If no link is set, withMutations returns the same map, and the reducer can keep the old state
  // object. Setting a known url again renews its time.
  const history = state.history.withMutations((links) => {
    for (const { url, type } of action.attachments ?? []) {
      if (url && (type === MEDIA_TYPE_WEB || type === MEDIA_TYPE_VIDEO)) links.set(url, { url, type, createdTimeMs });
    }
  });
  return history === state.history ? state : { ...state, history };
}

export const toJs = ({ history }: ClipboardState) => toEntries({ history: history.toObject() });

export function fromJs(stored: object): ClipboardState {
  const now = currentTime();
  return {
    history: Map(fromEntries<UsedLink>(stored).history ?? {}).filter(({ createdTimeMs }) => now - createdTimeMs < MAX_AGE),
  };
}
