import { usePagedList } from 'common-components/lists/usePagedList';
import { keepIds } from 'zelto-app-base/model/identified';
import type { PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import { getChatcamViewerList } from 'zelto-app-base/service-client/streams';

const PAGE_SIZE = 30;
/** Time for the sheet to open, in ms. Loading waits for it to keep the animation smooth. */
const OPENING_TIME = 800;

interface ViewerPage {
  items: readonly string[];
  nextToken?: PagingToken;
  isLast: boolean;
}

/** Loads the ids of a stream's viewers page by page. */
export function useViewers(id: string) {
  return usePagedList<string, ViewerPage>({
    async loadPage(token, last) {
      const { code, data } = await getChatcamViewerList(token, { id, nextToken: last?.nextToken, size: PAGE_SIZE });
      if (code !== ApiErrorCode.RESPONSE_CODE_OK || !data) throw new Error(`The list of viewers has the code ${code}`);
      const { members, loadMore } = data;
      return { items: keepIds(members), nextToken: loadMore, isLast: !members?.length || isBlank(loadMore) };
    },
    keyOf: (viewerId) => viewerId,
    delay: OPENING_TIME,
  });
}
