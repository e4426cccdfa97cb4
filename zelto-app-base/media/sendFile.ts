import { limitAsync } from 'es-toolkit';
import { openBlob, sha1, uploadRequest, type OpenFile, type UploadRequest } from 'platform/files';
import { configs } from 'zelto-app-base/model/configs';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { CDN_ERROR_NO_FILE_PATH, CDN_ERROR_UPLOADING, completeUpload, startUpload } from 'zelto-app-base/service-client/media';

export interface FileToSend {
  token: string;
  path: string;
  /** Whether the file was created for this upload and must be deleted afterwards. */
  isTemporary: boolean;
  target?: string;
  sourceType?: string;
  /** In bytes. */
  chunkSize: number;
  /** In percent. */
  onProgress(sent: number): void;
  signal: AbortSignal;
}

interface SentFile {
  url?: string;
  mediaCode?: string;
}

const CONTENT_TYPE = 'application/octet-stream';
/** How long an upload may make no progress. */
const STALL_TIMEOUT = 2 * TIME_MIN;
/** Browsers allow only a few connections to a service, and the rest of the app needs some. */
const MOST_AT_A_TIME = 3;

const running = new Set<string>();

/** Returns the id of the upload at the service. Parallel uploads of the same file get different ids. */
function takeId(path: string): string {
  let id = sha1(path);
  for (let copy = 2; running.has(id); copy += 1) id = sha1(`${path} ${copy}`);
  running.add(id);
  return id;
}

async function sendChunk(chunk: UploadRequest): Promise<void> {
  const reply = await uploadRequest(chunk).catch(() => undefined);
  if (!reply || reply.status >= 400) throw { code: CDN_ERROR_UPLOADING };
}

/** Sends one chunk after the other. Calls `postponeEnd` at every sign of progress. */
async function transmit(id: string, file: OpenFile, upload: FileToSend, signal: AbortSignal, postponeEnd: () => void) {
  const { token, target, sourceType, chunkSize, onProgress } = upload;
  const { size } = file;
  await startUpload(token, { id, size, target, sourceType });
  for (let first = 0; first < size; first += chunkSize) {
    signal.throwIfAborted();
    postponeEnd();
    const end = Math.min(first + chunkSize, size);
    await sendChunk({
      address: configs.uploadUrl,
      headers: {
        'Content-Type': CONTENT_TYPE,
        'X-ACCESS-TOKEN': token,
        'Content-Range': `${first}-${end - 1}/${size}`,
        'File-Id': id,
      },
      body: file.slice(first, end, CONTENT_TYPE),
      signal,
      onProgress(sent) {
        postponeEnd();
        onProgress((100 * (first + sent)) / size);
      },
    });
  }
  signal.throwIfAborted();
  postponeEnd();
  const { url, mediaCode } = (await completeUpload(token, id)) ?? {};
  // otherwise the message or post would appear without its file
  if (!url && !mediaCode) throw { code: CDN_ERROR_UPLOADING };
  return { url: url?.trim(), mediaCode };
}

async function send(upload: FileToSend): Promise<SentFile> {
  const { path, isTemporary, signal } = upload;
  const file = await openBlob(path, isTemporary).catch(() => undefined);
  if (!file) throw { code: CDN_ERROR_NO_FILE_PATH };
  const id = takeId(path);
  const ending = new AbortController();
  const end = () => ending.abort();
  let stalling = setTimeout(end, STALL_TIMEOUT);
  const postponeEnd = () => {
    clearTimeout(stalling);
    stalling = setTimeout(end, STALL_TIMEOUT);
  };
  const ended = new Promise<never>((_resolve, reject) => {
    ending.signal.addEventListener('abort', () => reject({ code: CDN_ERROR_UPLOADING }));
  });
  signal.addEventListener('abort', end);
  if (signal.aborted) end();
  try {
    // anything after the end of an upload is ignored, for example a late reply to its start
    return await Promise.race([ended, transmit(id, file, upload, ending.signal, postponeEnd)]);
  } finally {
    end();
    clearTimeout(stalling);
    signal.removeEventListener('abort', end);
    running.delete(id);
    await file.close();
  }
}

/**
 * Uploads a file from the phone to the media service. Rejects with a code, or with the `ApiError` of the request that
 * started or completed the upload.
 */
export const sendFile = limitAsync(send, MOST_AT_A_TIME);
