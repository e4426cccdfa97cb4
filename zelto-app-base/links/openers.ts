import { loadComments } from 'zelto-app-base/comments/threads/operations';
import { toWebAddress } from 'zelto-app-base/model/addresses';
import { WEB_PAGE } from 'zelto-app-base/model/screenNames';
import { PLAIN_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { makeComponentId, showModalInStack } from 'zelto-app-base/navigation/presentation';
import { addLinkEntry } from 'zelto-app-base/search/history/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { WebPageProps } from './WebPage';

/** Opens a link in the reader. The id belongs to the post or comment with the link, whose comments are shown below. */
export function openWebScreen(id?: string | null, link?: string | null): ThunkAction<void> {
  return (dispatch) => {
    const address = toWebAddress(link);
    if (!address) return;
    dispatch(addLinkEntry({ link: address }));
    if (id) void dispatch(loadComments({ threadId: id, isRefresh: true }));
    const passProps: WebPageProps = { id: id ?? undefined, link: address };
    // a comment on one page may open another page on top
    dispatch(showModalInStack(WEB_PAGE, makeComponentId(WEB_PAGE, address), passProps, PLAIN_MODAL_OPTIONS));
  };
}
