import {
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

const typeOf = (attachment: Attachment) => attachment.type || MEDIA_TYPE_IMAGE;

/** Names the medium that an attachment leads to, where it can be told. */
export function withMediaCode(attachment: Attachment): Attachment {
  if (attachment.mediaCode) return attachment.provider ? attachment : { ...attachment, provider: MEDIA_PROVIDER_ZELTO };
  const { code, provider } = getVideoCode(attachment.url);
  if (!code) return attachment;
  const type = provider === MEDIA_PROVIDER_YOUTUBE ? MEDIA_TYPE_VIDEO : attachment.type;
  return { ...attachment, type, provider, mediaCode: code };
}

/** Names the medium to the service that holds it. Our own knows its media by their codes, whatever address they once had. */
export function getMediaLink({ provider, mediaCode, url }: Attachment): string | undefined {
  const link = provider === MEDIA_PROVIDER_YOUTUBE ? url || getYoutubeLink(mediaCode) : getMediaUri(mediaCode) || url;
  return link ?? undefined;
}

/** The longest side of a picture that is drawn in its own shape, by the other one. */
const LONGEST_SIDE = 10;

/** Nobody could scroll past some of the shapes that records come with. */
const isShape = (ratio: unknown) => typeof ratio === 'number' && ratio >= 1 / LONGEST_SIDE && ratio <= LONGEST_SIDE;

/** The shape in which a picture is drawn. Those of files may be as odd as those of records. */
export const limitShape = (ratio: number) => Math.min(LONGEST_SIDE, Math.max(1 / LONGEST_SIDE, ratio));

/** Whoever made the record may have written anything. */
const isText = (value: unknown) => value === undefined || value === null || typeof value === 'string';

function listReadable(attachments: readonly Attachment[]): readonly Attachment[] {
  if (!Array.isArray(attachments)) return [];
  return attachments.filter(
    (each) => each && [each.url, each.mediaCode, each.coverUrl, each.mimeType].every(isText),
  );
}

/**
 * The record with attachments as the components read them: each with a type and its length, media of a service with their
 * code, and none of them twice.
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
      type: typeOf(named),
      ratio: isShape(named.ratio) ? named.ratio : undefined,
      playableDuration: attachment.timeMs ?? attachment.playableDuration,
    });
  }
  return { ...item, attachments };
}

/** What tells the media of two contents apart. */
export const identifyMedias = (attachments: Attachments) => attachments?.map(({ mediaCode, url }) => mediaCode ?? url) ?? [];

const findAttachment =
  (type: MediaType, address: 'url' | 'feedId' | 'streamerId' = 'url') =>
  (attachments: Attachments): Attachment | null =>
    attachments?.find((attachment) => attachment[address] && typeOf(attachment) === type) ?? null;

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
      (attachment) => (attachment.url || attachment.mediaCode) && types.includes(typeOf(attachment)),
    );
    return found?.length ? sort(found, 'order') : null;
  };

export const getMediaFromAttachments = listAttachments(MEDIA_TYPE_GIF, MEDIA_TYPE_IMAGE, MEDIA_TYPE_VIDEO);
export const getAudioFromAttachments = listAttachments(MEDIA_TYPE_AUDIO);

/** Whether others can open it too. */
const isOpenAddress = (address: unknown) => isText(address) && !String(address).startsWith('data:');

/** Whether every attachment has an address that others can open too. */
export function isValidAttachments(attachments: Attachments, whenMissing = true): boolean {
  if (!attachments) return whenMissing;
  if (!Array.isArray(attachments)) return false;
  return attachments.every((each) => Boolean(each) && isOpenAddress(each.url) && isOpenAddress(each.coverUrl));
}

type Content = Pick<PostInfo, 'error' | 'owner' | 'attachments'>;

/** Whether there is something to show: what was deleted arrives as its bare id. */
const isValid = (content: Content | null | undefined, ...texts: unknown[]) =>
  Boolean(content?.owner && !content.error && [content.attachments, ...texts].some((part) => part !== undefined));

export function isValidFeedInfo(post: Partial<PostInfo> | null | undefined): boolean {
  return isValid(post, post?.title, post?.description);
}

export function isValidCommentInfo(comment: Partial<CommentInfo> | null | undefined): boolean {
  return isValid(comment, comment?.message);
}
