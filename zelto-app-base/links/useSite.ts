import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { fetchLinkContent } from './operations';
import { selectLinkInfos } from './selectors';
import { readSite, type SiteContent } from './siteFiles';
import type { LinkInfo } from './state';

interface Site {
  info?: LinkInfo;
  /** "web" shows the original page. */
  mode: 'loading' | 'text' | 'web';
  /** The blocks to show in mode "text". */
  contents: readonly SiteContent[];
}

const NOTHING: readonly SiteContent[] = [];

/**
 * Loads the text of a page from the phone or else from the service. Tries again each time the screen becomes visible.
 */
export function useSite(link: string, active: boolean): Site {
  const dispatch = useDispatch<Dispatch>();
  const info = useSelector((state: RootState) => selectLinkInfos(state)?.get(link));
  const [contents, setContents] = useState<readonly SiteContent[]>();
  const [isUnreadable, setUnreadable] = useState(false);
  const wasRenewed = useRef(false);
  const filePath = info?.filePath;

  const ask = useEffectEvent(() => {
    // null means that the page has no readable text
    if (!info || info.error || filePath === undefined) void dispatch(fetchLinkContent(link));
  });
  useEffect(() => {
    if (active) ask();
  }, [active]);

  const hasFile = active && Boolean(filePath) && !contents;
  const read = useEffectEvent(async () => {
    let found = await readSite(filePath);
    // retry only once, or an unreadable page would be loaded forever
    if (!found && !wasRenewed.current) {
      wasRenewed.current = true;
      await dispatch(fetchLinkContent(link, true));
      found = await readSite(filePath);
    }
    if (found) setContents(found);
    else setUnreadable(true);
  });
  useEffect(() => {
    if (hasFile) void read();
  }, [hasFile, filePath]);

  const isKnown = info?.error !== undefined;
  if (isKnown && (info.error || info.fastMode === false || (isUnreadable && !contents))) {
    return { info, mode: 'web', contents: NOTHING };
  }
  return { info, mode: isKnown && contents ? 'text' : 'loading', contents: contents ?? NOTHING };
}
