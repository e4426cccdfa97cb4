import { omit } from 'es-toolkit';
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { __TEST_LINK_INFO__ } from 'zelto-app-base/model/testFlags';
import { isBlank } from 'zelto-app-base/model/text';
import type { StoreAction } from 'zelto-app-base/store/types';

/** Information about a linked page. Unknown fields are kept as the service sent them. */
export interface LinkInfo {
  link: string;
  title?: string;
  description?: string;
  coverUrl?: string;
  coverRatio?: number;
  hostname?: string;
  /** Path of the stored text; null if the page has no readable text. */
  filePath?: string | null;
  /** Whether the app can show the page as text. */
  fastMode?: boolean;
  /** Whether the last request failed. */
  error?: boolean;
  updateTime?: number;
}

interface LinkInfoState {
  linkInfos: Map<string, LinkInfo>;
}

export const UPDATE_LINK_INFO = 'LINK_INFO_ACTIONS/UPDATE_LINK_INFO';
export const UNLINK_FILE_PATHS = 'LINK_INFO_ACTIONS/UNLINK_FILE_PATHS';

export type LinkInfoAction =
  | { type: typeof UPDATE_LINK_INFO; linkInfo?: LinkInfo }
  | { type: typeof UNLINK_FILE_PATHS; paths?: readonly string[] };

export const updateLinkInfo = (linkInfo: LinkInfo): LinkInfoAction => ({ type: UPDATE_LINK_INFO, linkInfo });

/** Called after these files were deleted. */
export const unlinkFilePaths = (paths: readonly string[]): LinkInfoAction => ({ type: UNLINK_FILE_PATHS, paths });

const initialState: LinkInfoState = { linkInfos: Map() };

function unlink(state: LinkInfoState, paths: ReadonlySet<string>): LinkInfoState {
  const linkInfos = state.linkInfos.map((info) => (paths.has(info.filePath ?? '') ? omit(info, ['filePath']) : info));
  return { ...state, linkInfos };
}

export function linkInfoStateReducer(state = initialState, action: StoreAction): LinkInfoState {
  switch (action.type) {
    case UPDATE_LINK_INFO: {
      const { linkInfo } = action;
      if (!linkInfo?.link) return state;
      const updated = { ...state.linkInfos.get(linkInfo.link), ...linkInfo, updateTime: currentTime() };
      return { ...state, linkInfos: state.linkInfos.set(linkInfo.link, updated) };
    }
    case UNLINK_FILE_PATHS:
      return action.paths?.length ? unlink(state, new Set(action.paths)) : state;
    default:
      return state;
  }
}

export const toJs = ({ linkInfos }: LinkInfoState) => ({ linkInfos: linkInfos.toObject() });

/** Pages that can't be shown as text are not restored; they are requested again when they are shown. */
export function fromJs({ linkInfos = {} }: { linkInfos?: Record<string, LinkInfo> }): LinkInfoState {
  if (__TEST_LINK_INFO__) return initialState;
  const readable = Map<string, LinkInfo>(linkInfos).filter(({ title, fastMode }) => fastMode && !isBlank(title));
  return { linkInfos: readable.map((info) => (info.filePath ? info : omit(info, ['filePath']))) };
}
