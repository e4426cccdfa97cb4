import type { ShareTarget } from 'common-components/chat/pickers/shareTargets';
import { actionSheet } from 'platform/dialogs';
import { hasShareSheet, openFacebookShare, type SharedPage, shareSheet } from 'platform/share';
import { chat } from 'zelto-app-base/chat/feature';
import { selectToShare } from 'zelto-app-base/chat/pickers/asking';
import { copyText } from 'zelto-app-base/clipboard/copyText';
import { FB_SHARE_DEEP_LINK } from 'zelto-app-base/model/appConstants';
import { MEDIA_TYPE_FEED, REACTION_SHARE } from 'zelto-app-base/model/domain';
import { extractPeopleTags } from 'zelto-app-base/model/text';
import { getAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { addFeedReaction } from './operations';
import { selectPostInfos } from './selectors';

interface ShareRequest {
  feedId?: string;
  /** Defaults to the post's own title and description. */
  title?: string | null;
  description?: string | null;
  /** Subject of an e-mail with the post. Defaults to its title. */
  quote?: string;
}

/** Uses the public names of mentioned people, because names from the user's phone book are private. */
const toPlainText = (text: string | null | undefined) => extractPeopleTags(text, null, null).text ?? undefined;

async function offerCopy({ title, address }: SharedPage): Promise<void> {
  const labels = [commonLabels.copy, commonLabels.close];
  if ((await actionSheet({ title, message: address, labels, cancelButtonIndex: 1 })) === 0) await copyText(address);
}

/** Lets the user share a post with other apps. */
export function openShare({ feedId, title, description, quote }: ShareRequest): ThunkAction<Promise<void>> {
  return async (_dispatch, getState) => {
    if (!feedId) return;
    const post = title ? undefined : selectPostInfos(getState())?.get(feedId);
    const page: SharedPage = {
      address: FB_SHARE_DEEP_LINK + feedId,
      title: quote ?? toPlainText(title || post?.title),
      message: toPlainText(description || post?.description),
    };
    // closing the sheet rejects, and isn't an error
    await (hasShareSheet() ? shareSheet(page) : offerCopy(page)).catch(() => undefined);
  };
}

interface FacebookShare {
  feedId: string;
  title?: string | null;
  quote?: string;
  hashtag: string;
}

/** Asks the user to confirm first, because Facebook doesn't report whether the post was shared. */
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

/** Sends a post to a conversation, a room or a person. For a person it opens the private conversation first. */
function sendPost(feedId: string, { type, data }: ShareTarget): Operation {
  return async (dispatch) => {
    const conversation = type === 'contact' ? await dispatch(chat('inviteConversation')(null, [data.id])) : data;
    const attachments = [{ type: MEDIA_TYPE_FEED, feedId }] as const;
    if (conversation) await dispatch(chat('sendMessage')({ conversationId: conversation.id, attachments }));
  };
}

/** Lets the user share a post in a chat or on Facebook. */
export function shareFeed({ feedId }: Pick<ShareRequest, 'feedId'>): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (!feedId) return;
    const post = selectPostInfos(getState())?.get(feedId);
    const result = await selectToShare();
    if (!result) return;
    if ('selections' in result) {
      for (const target of result.selections) void dispatch(sendPost(feedId, target));
    } else if ('facebook' in result && post) {
      const hashtag = getAppBaseConfigs().appHashTag;
      await dispatch(shareOnFacebook({ feedId, title: post.title, hashtag })).catch(() => undefined);
    }
  };
}

/** Lets the user share a post on Facebook with the caller's text. Other targets in the picker are ignored. */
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
