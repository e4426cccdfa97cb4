import { write } from 'platform/clipboard';
import { actionSheet } from 'platform/dialogs';
import { hasShareSheet, type SharedPage, shareSheet } from 'platform/share';
import { FB_SHARE_DEEP_LINK } from 'zelto-app-base/model/appConstants';
import { extractPeopleTags } from 'zelto-app-base/model/text';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectPostInfos } from './selectors';

export interface ShareRequest {
  feedId?: string;
  /** The post's own title and description without one. */
  title?: string | null;
  description?: string | null;
  /** What a mail with the post is about; its title without one. */
  quote?: string;
}

/** Mentioned people keep the names that they go by: what the user calls them in the phone book is nobody else's business. */
const toPlainText = (text: string | null | undefined) => extractPeopleTags(text, null, null).text ?? undefined;

async function offerCopy({ title, address }: SharedPage): Promise<void> {
  const labels = [commonLabels.copy, commonLabels.close];
  if ((await actionSheet({ title, message: address, labels, cancelButtonIndex: 1 })) === 0) await write(address);
}

/** Lets the user send a post to people in other apps. */
export function openShare({ feedId, title, description, quote }: ShareRequest): ThunkAction<Promise<void>> {
  return async (_dispatch, getState) => {
    if (!feedId) return;
    const post = title ? undefined : selectPostInfos(getState())?.get(feedId);
    const page: SharedPage = {
      address: FB_SHARE_DEEP_LINK + feedId,
      title: quote ?? toPlainText(title || post?.title),
      message: toPlainText(description || post?.description),
    };
    // whoever closes the sheet has changed their mind
    await (hasShareSheet() ? shareSheet(page) : offerCopy(page)).catch(() => undefined);
  };
}
