import type { ShareTarget } from 'common-components/chat/pickers/shareTargets';
import { actionSheet } from 'platform/dialogs';
import { hasShareSheet, openFacebookShare, type SharedPage, shareSheet } from 'platform/share';
import { conversations } from 'zelto-app-base/chat/conversations/feature';
import { selectToShare } from 'zelto-app-base/chat/pickers/asking';
import { copyText } from 'zelto-app-base/clipboard/copyText';
import { FB_SHARE_DEEP_LINK } from 'zelto-app-base/model/appConstants';
import { MEDIA_TYPE_FEED, REACTION_SHARE } from 'zelto-app-base/model/domain';
import { extractPeopleTags } from 'zelto-app-base/model/text';
import { getAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { addFeedReaction } from './operations';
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
  if ((await actionSheet({ title, message: address, labels, cancelButtonIndex: 1 })) === 0) await copyText(address);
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

interface FacebookShare {
  feedId: string;
  title?: string | null;
  quote?: string;
  hashtag: string;
}

/** Facebook doesn't tell what comes of it, so the user says here that they share the post. */
function shareOnFacebook({ feedId, title, quote, hashtag }: FacebookShare): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const choice = await actionSheet({
      title: commonSentences.shareToFacebook,
      message: toPlainText(title),
      labels: [commonLabels.share, commonLabels.close],
      cancelButtonIndex: 1,
    });
    if (choice !== 0) return;
    await openFacebookShare({ address: FB_SHARE_DEEP_LINK + feedId, quote, hashtag });
    await dispatch(addFeedReaction(feedId, REACTION_SHARE));
  };
}

/** Sends a post to a conversation, a room or, in the conversation with them, to a person. */
function sendPost(feedId: string, { type, data }: ShareTarget): ThunkAction<void> {
  return (dispatch) => {
    const attachments = [{ type: MEDIA_TYPE_FEED, feedId }] as const;
    const send = ({ id }: { id: string }) =>
      void dispatch(conversations('sendMessage')({ conversationId: id, attachments }));
    if (type === 'contact') void dispatch(conversations('inviteConversation')(null, [data.id], send));
    else send(data);
  };
}

/** Lets the user pass a post on in the chat or to Facebook. */
export function shareFeed({ feedId }: Pick<ShareRequest, 'feedId'>): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (!feedId) return;
    const post = selectPostInfos(getState())?.get(feedId);
    const result = await selectToShare();
    if (!result) return;
    if ('selections' in result) {
      for (const target of result.selections) dispatch(sendPost(feedId, target));
    } else if ('facebook' in result && post) {
      const hashtag = getAppBaseConfigs().appHashTag;
      await dispatch(shareOnFacebook({ feedId, title: post.title, hashtag })).catch(() => undefined);
    }
  };
}

/** Lets the user put a post on Facebook, in the words of the caller. What else the picker offers counts for nothing here. */
export function shareToFacebook(request: ShareRequest & { hashtag?: string }): ThunkAction<Promise<void>> {
  const { feedId, title, quote, hashtag = '#zelto' } = request;
  return async (dispatch, getState) => {
    if (!feedId) return;
    const result = await selectToShare();
    if (!result || !('facebook' in result)) return;
    const shownTitle = title || selectPostInfos(getState())?.get(feedId)?.title;
    await dispatch(shareOnFacebook({ feedId, title: shownTitle, quote, hashtag })).catch(() => undefined);
  };
}
