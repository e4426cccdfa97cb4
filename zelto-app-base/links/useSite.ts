import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { fetchLinkContent } from './operations';
import { selectLinkInfos } from './selectors';
import { readSite, type SiteContent } from './siteFiles';
import type { LinkInfo } from './state';

interface Site {
  info?: LinkInfo;
  /** "web" when the page can only be shown as it is. */
  mode: 'loading' | 'text' | 'web';
  /** With the mode "text". */
  contents: readonly SiteContent[];
}

const NOTHING: readonly SiteContent[] = [];

/** What a page says, from the phone or else from the service. It is asked for each time that the screen comes into view. */
export function useSite(link: string, active: boolean): Site {
  const dispatch = useDispatch<Dispatch>();
  const info = useSelector((state: RootState) => selectLinkInfos(state)?.get(link));
  const [contents, setContents] = useState<readonly SiteContent[]>();
  const [isUnreadable, setUnreadable] = useState(false);
  const wasRenewed = useRef(false);
  const filePath = info?.filePath;

  const ask = useEffectEvent(() => {
    // null: the page has no text to be had
    if (!info || info.error || filePath === undefined) void dispatch(fetchLinkContent(link));
  });
  useEffect(() => {
    if (active) ask();
  }, [active]);

  const hasFile = active && Boolean(filePath) && !contents;
  const read = useEffectEvent(async () => {
    let found = await readSite(filePath);
    // once only, or a page that can't be read would be fetched without end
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
