import {
  MEDIA_PROVIDER_FACEBOOK,
  MEDIA_PROVIDER_YOUTUBE,
  MEDIA_PROVIDER_ZELTO,
  MEDIA_TYPE_AUDIO,
  MEDIA_TYPE_FEED,
  MEDIA_TYPE_GIF,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_LIVECAM,
  MEDIA_TYPE_STICKER,
  MEDIA_TYPE_VIDEO,
  MEDIA_TYPE_WEB,
  type MediaType,
} from './domain';
import { getMediaUri, getVideoCode, getYoutubeLink } from './mediaCodes';
import type { Attachment, CommentInfo, PostInfo } from './records';
import { sort } from './sorting';

type Attachments = readonly Attachment[] | null | undefined;

export const mediaTypeOf = (attachment: Attachment) => attachment.type || MEDIA_TYPE_IMAGE;

/** Adds the code and provider that can be read from the attachment's address. */
export function withMediaCode(attachment: Attachment): Attachment {
  if (attachment.mediaCode) return attachment.provider ? attachment : { ...attachment, provider: MEDIA_PROVIDER_ZELTO };
  const { code, provider } = getVideoCode(attachment.url);
  if (!code) return attachment;
  const type = provider === MEDIA_PROVIDER_YOUTUBE ? MEDIA_TYPE_VIDEO : attachment.type;
  return { ...attachment, type, provider, mediaCode: code };
}

/**
 * The address that identifies the medium at its service. For this app's own service it is built from the code, whatever
 * the original address was.
 */
export function getMediaLink({ provider, mediaCode, url }: Attachment): string | undefined {
  const link = provider === MEDIA_PROVIDER_YOUTUBE ? url || getYoutubeLink(mediaCode) : getMediaUri(mediaCode) || url;
  return link ?? undefined;
}

/** Whether the video belongs to another site. */
export const isLinkedVideo = ({ provider }: Attachment) =>
  provider === MEDIA_PROVIDER_YOUTUBE || provider === MEDIA_PROVIDER_FACEBOOK;

/** The largest ratio between the sides of a picture that is drawn in its own shape. */
const LONGEST_SIDE = 10;

/** Rejects extreme ratios, which would make pictures endlessly long. */
const isShape = (ratio: unknown) => typeof ratio === 'number' && ratio >= 1 / LONGEST_SIDE && ratio <= LONGEST_SIDE;

/** Limits the ratio of a picture, because files may contain extreme ones too. */
export const limitShape = (ratio: number) => Math.min(LONGEST_SIDE, Math.max(1 / LONGEST_SIDE, ratio));

/** Records come from other users and may contain anything. */
const isText = (value: unknown) => value === undefined || value === null || typeof value === 'string';

function listReadable(attachments: readonly Attachment[]): readonly Attachment[] {
  if (!Array.isArray(attachments)) return [];
  return attachments.filter((each) => each && [each.url, each.mediaCode, each.coverUrl, each.mimeType].every(isText));
}

/**
 * Prepares the attachments of a record for the components: each has a type and a duration, media have their code, and
 * duplicates are removed.
 */
export function refineAttachments<Item extends { attachments?: Attachment[] | null }>(item: Item): Item {
  if (!item.attachments || item.attachments.length === 0) return item;
  const seen = new Set<string>();
  const attachments: Attachment[] = [];
  for (const attachment of listReadable(item.attachments)) {
    const named = withMediaCode(attachment);
    const key = named === attachment ? attachment.url : named.mediaCode;
    if (key && seen.has(key)) continue;
    if (key) seen.add(key);
    attachments.push({
      ...named,
      type: mediaTypeOf(named),
      ratio: isShape(named.ratio) ? named.ratio : undefined,
      playableDuration: attachment.timeMs ?? attachment.playableDuration,
    });
  }
  return { ...item, attachments };
}

/** Identifies the attachments of a post or comment, to compare them with others. The service may leave out known codes. */
export const identifyMedias = (attachments: Attachments) =>
  attachments?.map(withMediaCode).map(({ mediaCode, url }) => mediaCode ?? url) ?? [];

const findAttachment =
  (type: MediaType, address: 'url' | 'feedId' | 'streamerId' = 'url') =>
  (attachments: Attachments): Attachment | null =>
    attachments?.find((attachment) => attachment[address] && mediaTypeOf(attachment) === type) ?? null;

export const getImageFromAttachments = findAttachment(MEDIA_TYPE_IMAGE);
export const getGifFromAttachments = findAttachment(MEDIA_TYPE_GIF);
export const getVideoFromAttachments = findAttachment(MEDIA_TYPE_VIDEO);
export const getStickerFromAttachments = findAttachment(MEDIA_TYPE_STICKER);
export const getWebFromAttachments = findAttachment(MEDIA_TYPE_WEB);
export const getFeedFromAttachments = findAttachment(MEDIA_TYPE_FEED, 'feedId');
export const getLivecamFromAttachments = findAttachment(MEDIA_TYPE_LIVECAM, 'streamerId');

const listAttachments =
  (...types: MediaType[]) =>
  (attachments: Attachments): Attachment[] | null => {
    const found = attachments?.filter(
      (attachment) => (attachment.url || attachment.mediaCode) && types.includes(mediaTypeOf(attachment)),
    );
    return found?.length ? sort(found, 'order') : null;
  };

export const getMediaFromAttachments = listAttachments(MEDIA_TYPE_GIF, MEDIA_TYPE_IMAGE, MEDIA_TYPE_VIDEO);
export const getAudioFromAttachments = listAttachments(MEDIA_TYPE_AUDIO);

/** Whether other devices can open the address. */
const isOpenAddress = (address: unknown) => isText(address) && !String(address).startsWith('data:');

/** Whether all attachments have addresses that other devices can open. */
export function isValidAttachments(attachments: Attachments, whenMissing = true): boolean {
  if (!attachments) return whenMissing;
  if (!Array.isArray(attachments)) return false;
  return attachments.every((each) => Boolean(each) && isOpenAddress(each.url) && isOpenAddress(each.coverUrl));
}

type Content = Pick<PostInfo, 'error' | 'owner' | 'attachments'>;

/** Whether there is content to show. Deleted records have only an id. */
const isValid = (content: Content | null | undefined, ...texts: unknown[]) =>
  Boolean(content?.owner && !content.error && [content.attachments, ...texts].some((part) => part !== undefined));

export function isValidFeedInfo(post: Partial<PostInfo> | null | undefined): boolean {
  return isValid(post, post?.title, post?.description);
}

export function isValidCommentInfo(comment: Partial<CommentInfo> | null | undefined): boolean {
  return isValid(comment, comment?.message);
}
