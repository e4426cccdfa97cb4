/*
 * Keeps what the app knows about linked pages in the link info map of the store, keyed by link.
 * One operation asks only for the preview texts; the other also writes the blocks of the page to a
 * file and records its path. Both return early for a blank link or, unless forced, a usable entry.
 * A failure is stored as an entry with error set, which makes a later call ask again. The cleanup
 * deletes files first and then takes their paths out of the store.
 */
import { checkFilePathExists, cleanUpFiles } from 'zelto-app-base/media/cacheFolders';
import { getUrlInfo } from 'zelto-app-base/model/addresses';
import { SITE_CACHE_FOLDER_PATH, SITE_CACHE_SIZE } from 'zelto-app-base/model/appConstants';
import { isBlank } from 'zelto-app-base/model/text';
import * as service from 'zelto-app-base/service-client/links';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { Operation } from 'zelto-app-base/store/types';
import { selectLinkInfos } from './selectors';
import { writeSite } from './siteFiles';
import { type LinkInfo, unlinkFilePaths, updateLinkInfo } from './state';

const nothing = () => undefined;

/** Returns blank texts unchanged. */
const trim = (text?: string) => (isBlank(text) ? text : text.trim());

/**
 * The link comes last, so a field of that name in the reply can't replace the key that the reducer
 * stores the entry under.
 */
async function loadPreview(token: AccessToken, link: string): Promise<LinkInfo> {
  const reply = await service.getLinkInfo(token, link);
  const texts = { title: trim(reply.title), description: trim(reply.description) };
  return { ...reply, ...texts, hostname: getUrlInfo(link).hostname, link };
}

/** Returns the description of a page, and loads it unless it is known. */
export function fetchLinkInfo(link?: string | null): Operation<LinkInfo> {
  return async (dispatch, getState) => {
    if (isBlank(link)) return undefined;
    const held = selectLinkInfos(getState())?.get(link);
    if (held && !held.error) return held;
    const token = selectToken(getState());
    const info = token ? await loadPreview(token, link).catch(nothing) : undefined;
    // Without a token or after a failed request, info is undefined and only link and error are
    // written. The reducer merges them, so an older title stays.
    dispatch(updateLinkInfo({ ...info, link, error: !info }));
    return info;
  };
}

/** Loads the text of a page and stores it on the phone, unless it is there already. `force` always loads it. */
export function fetchLinkContent(link?: string | null, force = false): Operation {
  return async (dispatch, getState) => {
    if (isBlank(link)) return;
    const held = selectLinkInfos(getState())?.get(link);
    if (!force && held?.filePath && !held.error && (await checkFilePathExists([held.filePath]))[0]?.exist) return;

    const token = selectToken(getState());
    if (!token) {
      dispatch(updateLinkInfo({ link, error: true }));
      return;
    }
    try {
      const reply = await service.getLinkContent(token, link);
      const { coverUrl, coverRatio, contents } = reply;
      // The file is written before its path reaches the store. With contents [null], writeSite
      // returns null, so fastMode becomes false and useSite shows the original page without asking
      // again.
      const filePath = await writeSite({ link, contents });
      const texts = { title: reply.title?.trim() ?? '', description: reply.description?.trim() ?? '' };
      const info = {
        link,
        hostname: getUrlInfo(link).hostname,
        ...texts,
        coverUrl,
        coverRatio,
        filePath,
        fastMode: Boolean(filePath),
        error: false,
      };
      dispatch(updateLinkInfo(info));
    } catch {
      // The path is left out, so the merge in the reducer keeps that of an earlier file.
      dispatch(updateLinkInfo({ link, fastMode: false, error: true }));
    }
  };
}

/** Deletes old stored pages to free space, and removes paths to missing files. */
export function cleanUp(): Operation {
  return async (dispatch, getState) => {
    const folder = { path: SITE_CACHE_FOLDER_PATH, limitSize: SITE_CACHE_SIZE };
    const deleted = (await cleanUpFiles(folder).catch(nothing)) ?? [];
    const kept = selectLinkInfos(getState())?.valueSeq().toArray() ?? [];
    const checked = await checkFilePathExists(kept.flatMap(({ filePath }) => filePath || [])).catch(() => []);
    const missing = checked.filter(({ exist }) => !exist).map(({ filePath }) => filePath);
    // A file just deleted is still in the store and so also counts as missing: deleted [a] and
    // missing [a, b] give [a, b].
    const paths = [...new Set([...deleted, ...missing])];
    if (paths.length) dispatch(unlinkFilePaths(paths));
  };
}
