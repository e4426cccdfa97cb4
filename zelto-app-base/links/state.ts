import { omit } from 'es-toolkit';
import { Map } from 'immutable';
import { __TEST_LINK_INFO__ } from 'zelto-app-base/model/testFlags';
import { isBlank } from 'zelto-app-base/model/text';
import type { StoreAction } from 'zelto-app-base/store/types';

/** What is known of a linked page. Whatever else the service says of it is kept as it came. */
export interface LinkInfo {
  link: string;
  title?: string;
  description?: string;
  coverUrl?: string;
  coverRatio?: number;
  hostname?: string;
  /** Where the page's own words are kept; null when it has none that can be read. */
  filePath?: string | null;
  /** Whether the page can be read here, without its own looks. */
  fastMode?: boolean;
  /** The last fetch failed. */
  error?: boolean;
  updateTime?: number;
}

export interface LinkInfoState {
  linkInfos: Map<string, LinkInfo>;
}

export const UPDATE_LINK_INFO = 'LINK_INFO_ACTIONS/UPDATE_LINK_INFO';
export const UNLINK_FILE_PATHS = 'LINK_INFO_ACTIONS/UNLINK_FILE_PATHS';

export type LinkInfoAction =
  | { type: typeof UPDATE_LINK_INFO; linkInfo?: LinkInfo }
  | { type: typeof UNLINK_FILE_PATHS; paths?: readonly string[] };

export const updateLinkInfo = (linkInfo: LinkInfo): LinkInfoAction => ({ type: UPDATE_LINK_INFO, linkInfo });

/** These files are gone. */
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
      const updated = { ...state.linkInfos.get(linkInfo.link), ...linkInfo, updateTime: Date.now() };
      return { ...state, linkInfos: state.linkInfos.set(linkInfo.link, updated) };
    }
    case UNLINK_FILE_PATHS:
      return action.paths?.length ? unlink(state, new Set(action.paths)) : state;
    default:
      return state;
  }
}

export const toJs = ({ linkInfos }: LinkInfoState) => ({ linkInfos: linkInfos.toObject() });

/** Of pages that can't be read here nothing is worth keeping: they are asked for again when they are shown. */
export function fromJs({ linkInfos = {} }: { linkInfos?: Record<string, LinkInfo> }): LinkInfoState {
  if (__TEST_LINK_INFO__) return initialState;
  const readable = Map<string, LinkInfo>(linkInfos).filter(({ title, fastMode }) => fastMode && !isBlank(title));
  return { linkInfos: readable.map((info) => (info.filePath ? info : omit(info, ['filePath']))) };
}
