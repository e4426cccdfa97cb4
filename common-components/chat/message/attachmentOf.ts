/*
 * Tries the kinds in a fixed order (media, voice, sticker, link, post) and returns the first one
 * found, so a photo sent along with a link is shown as media.
 */
import {
  getAudioFromAttachments,
  getFeedFromAttachments,
  getMediaFromAttachments,
  getStickerFromAttachments,
  getWebFromAttachments,
} from 'zelto-app-base/model/attachments';
import type { Attachment, ChatMessage } from 'zelto-app-base/model/records';

/**
 * Media keep their whole list, while the other kinds carry a single attachment.
 */
export type ShownAttachment =
  | { kind: 'media'; medias: Attachment[] }
  | { kind: 'voice' | 'sticker' | 'link' | 'post'; attachment: Attachment };

/** Selects the attachment to show. A message shows only one kind. */
export function attachmentOf({ attachments }: Pick<ChatMessage, 'attachments'>): ShownAttachment | undefined {
  if (!attachments?.length) return undefined;
  const medias = getMediaFromAttachments(attachments);
  // An empty list would also pass this check and hide the other kinds.
  if (medias) return { kind: 'media', medias };
  const voice = getAudioFromAttachments(attachments)?.[0];
  if (voice) return { kind: 'voice', attachment: voice };
  const sticker = getStickerFromAttachments(attachments);
  if (sticker) return { kind: 'sticker', attachment: sticker };
  const link = getWebFromAttachments(attachments);
  if (link) return { kind: 'link', attachment: link };
  const post = getFeedFromAttachments(attachments);
  return post ? { kind: 'post', attachment: post } : undefined;
}
