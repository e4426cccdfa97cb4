/*
 * Receives media files in chunks and describes the stored files to clients. An upload is begun,
 * filled with chunks in any order and then completed, which joins the chunks, detects the format
 * and puts the file into `data.media`. Uploads live in `data.uploads` and are found by user and
 * file id, so the later calls fail if the start is missing.
 */
import { randomUUID } from 'node:crypto';
import { MEDIA_TYPE_IMAGE, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import { videoStill } from './drawings';
import { type Call, type Endpoint, OWN_ADDRESS, payloads, Refusal } from './endpoint';
import { readFormat } from './mediaFormat';
import type { Data, Media, Upload } from './records';

export const mediaAddress = (code: string) => `${OWN_ADDRESS}/media/get/${code}`;

function mediaInfo(data: Data, code: string) {
  const media = data.media.get(code);
  if (!media) return undefined;
  const { mediaType, mimeType, ratio, playableDuration, sourceType, coverCode } = media;
  const url = mediaAddress(code);
  return {
    mediaType,
    url,
    coverUrl: coverCode && mediaAddress(coverCode),
    ratio,
    status: 'ready',
    sourceType,
    playableDuration,
    formats: [{ url, mimeType }],
  };
}

/**
 * The user id is part of the key, so equal file ids of two users don't collide and nobody can add
 * to another user's upload.
 */
const uploadKey = ({ user }: Call, fileId: string) => `${user.id} ${fileId}`;

function findUpload(call: Call, fileId: string): Upload {
  const upload = call.data.uploads.get(uploadKey(call, fileId));
  if (!upload) throw new Refusal('This upload has not begun.');
  return upload;
}

/** Returns the complete file if all bytes have been received. */
function joinChunks({ size, chunks }: Upload): Uint8Array {
  const bytes: Uint8Array[] = [];
  let end = 0;
  // Follows the chunks by their offsets. With 5 bytes at 0 and 3 at 5, `end` becomes 5, then 8,
  // where no chunk starts. A gap ends the loop early, and so does an empty chunk, which would
  // otherwise repeat forever.
  for (let chunk = chunks.get(0); chunk?.length; chunk = chunks.get(end)) {
    bytes.push(chunk);
    end += chunk.length;
  }
  if (end !== size) throw new Refusal(`The file is incomplete: ${end} of ${size} bytes have come.`);
  return Buffer.concat(bytes);
}

/** The service can't extract frames from a video, so the preview picture is a drawing. */
function addStill(data: Data, { code, ratio }: Media): string {
  const still: Media = {
    code: `${code}-bia`,
    mediaType: MEDIA_TYPE_IMAGE,
    mimeType: 'image/svg+xml',
    ratio,
    bytes: Buffer.from(videoStill(code, ratio)),
  };
  data.media.set(still.code, still);
  return still.code;
}

/** Stores the file and returns its code. */
function store(data: Data, upload: Upload): string {
  // This throws before anything is stored, so a client can send the lacking chunks and complete
  // the upload again.
  const bytes = joinChunks(upload);
  const media: Media = { code: randomUUID(), ...readFormat(bytes), sourceType: upload.sourceType, bytes };
  if (media.mediaType === MEDIA_TYPE_VIDEO) media.coverCode = addStill(data, media);
  data.media.set(media.code, media);
  upload.chunks.clear();
  return media.code;
}

interface Chunk {
  headers: Record<string, string | undefined>;
  bytes: Uint8Array;
}

/** By path, since clients call the media service separately. */
export const mediaEndpoints: Record<string, Endpoint> = {
  '/media/infos': ({ data, request }: Call<{ ids: string[] }>) => payloads(request.ids, (code) => mediaInfo(data, code)),

  '/media/chunkUploadStart'(call: Call<{ id: string; size?: number; sourceType?: string }>) {
    const { id, size = 0, sourceType } = call.request;
    // Starting again with the same id discards the chunks received so far.
    call.data.uploads.set(uploadKey(call, id), { size, sourceType, chunks: new Map() });
  },

  '/media/chunkUpload'(call: Call<Chunk>) {
    const { headers, bytes } = call.request;
    const { size, chunks } = findUpload(call, headers['file-id'] ?? '');
    const range = /^(\d+)-(\d+)\/(\d+)$/.exec(headers['content-range'] ?? '');
    const [first, last, total] = range?.slice(1).map(Number) ?? [];
    // The range is inclusive: 4 bytes sent as `4-7/8` fit, because 7 = 4 + 4 - 1 and 7 < 8. A
    // missing or malformed header leaves `first` undefined.
    if (first === undefined || total !== size || last !== first + bytes.length - 1 || last >= size) {
      throw new Refusal(`${bytes.length} bytes don't fit the range ${headers['content-range']} of ${size} bytes.`);
    }
    // A chunk that is sent again replaces the one at the same offset.
    chunks.set(first, bytes);
  },

  /** Returns the same reply if the call is repeated, since browsers repeat a call if they didn't get the reply. */
  '/media/chunkUploadComplete'(call: Call<{ id: string }>) {
    const upload = findUpload(call, call.request.id);
    // `store` empties the chunks, so a second run would find the file incomplete. The remembered
    // code prevents that run.
    upload.mediaCode ??= store(call.data, upload);
    return { url: mediaAddress(upload.mediaCode), mediaCode: upload.mediaCode };
  },
};
