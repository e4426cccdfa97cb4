import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import type { PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import { getChatcamViewerList } from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';

const PAGE_SIZE = 30;
/** Time for the sheet to open, in ms. Loading waits for it to keep the animation smooth. */
const OPENING_TIME = 800;

interface Viewers {
  /** Sorted by when each viewer first appeared. */
  ids: readonly string[];
  nextToken?: PagingToken;
  isEnd: boolean;
  hasFailed: boolean;
}

async function addPage({ ids, nextToken }: Viewers, id: string, token: string): Promise<Viewers> {
  const reply = await getChatcamViewerList(token, { id, nextToken, size: PAGE_SIZE }).catch(() => undefined);
  if (reply?.code !== ApiErrorCode.RESPONSE_CODE_OK || !reply.data) return { ids, nextToken, isEnd: false, hasFailed: true };
  const { members, loadMore } = reply.data;
  const isEnd = !members?.length || isBlank(loadMore);
  return { ids: [...new Set([...ids, ...(members ?? [])])], nextToken: loadMore, isEnd, hasFailed: false };
}

/** Loads the viewers of a stream page by page. */
export function useViewers(streamerId: string) {
  const token = useSelector(selectToken);
  const [viewers, setViewers] = useState<Viewers>({ ids: [], isEnd: false, hasFailed: false });
  const loading = useRef<Promise<void>>(undefined);

  async function load(): Promise<void> {
    if (!token || viewers.isEnd) return;
    loading.current ??= addPage(viewers, streamerId, token).then((next) => {
      loading.current = undefined;
      setViewers(next);
    });
    await loading.current;
  }

  const begin = useEffectEvent(() => void load());
  useEffect(() => {
    const timer = setTimeout(() => begin(), OPENING_TIME);
    return () => clearTimeout(timer);
  }, []);
  return { ...viewers, load };
}
