import { randomText } from 'platform/randomText';
import { withoutOrigin } from './origin';
import { deleteFile, readFile, temporaryFolder, writeFile } from './disk';

const PROGRESS_INTERVAL = 250;

interface Exchange {
  method: 'GET' | 'POST';
  address: string;
  headers?: Readonly<Record<string, string>>;
  body?: Blob;
  signal?: AbortSignal;
}

/** Sends a request and reports its progress. Rejects if there is no reply; any status counts as a reply. */
function exchange({ method, address, headers = {}, body, signal }: Exchange, prepare: (request: XMLHttpRequest) => void) {
  return new Promise<XMLHttpRequest>((resolve, reject) => {
    const request = new XMLHttpRequest();
    const abort = () => request.abort();
    const fail = (message: string) => () => reject(new Error(message));
    request.open(method, address);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.onload = () => resolve(request);
    request.onerror = fail('Network request failed');
    request.onabort = fail('The request was aborted');
    request.onloadend = () => signal?.removeEventListener('abort', abort);
    prepare(request);
    if (signal?.aborted) return fail('The request was aborted')();
    signal?.addEventListener('abort', abort);
    request.send(body ?? null);
  });
}

export interface DownloadOptions {
  /** Target path. By default a temporary file, which the caller has to move or delete. */
  path?: string;
  headers?: Readonly<Record<string, string>>;
  /** Called at most every 250 ms, and at the end. `total` is 0 if the size is unknown. */
  onProgress?(received: number, total: number): void;
  signal?: AbortSignal;
}

/** Resolves to the path of the complete file, or to undefined if the download failed, also for an error status. */
export async function download(address: string, options: DownloadOptions = {}): Promise<string | undefined> {
  const { path = temporaryPath(), headers, onProgress, signal } = options;
  let reportedAt = -Infinity;
  try {
    const reply = await exchange({ method: 'GET', address, headers, signal }, (request) => {
      request.responseType = 'blob';
      request.onprogress = ({ loaded, total }) => {
        if (!onProgress || (loaded !== total && Date.now() - reportedAt < PROGRESS_INTERVAL)) return;
        reportedAt = Date.now();
        onProgress(loaded, total);
      };
    });
    if (reply.status < 200 || reply.status > 299) return undefined;
    await writeFile(path, reply.response as Blob);
    return path;
  } catch {
    return undefined;
  }
}

/** For files that their creator deletes or moves. The extension includes its dot. */
export const temporaryPath = (extension = '') => `${temporaryFolder}/${randomText()}${extension}`;

export interface UploadRequest {
  address: string;
  headers: Readonly<Record<string, string>>;
  body: Blob;
  onProgress?(sent: number): void;
  signal?: AbortSignal;
}

/** Posts a blob and resolves to the status. Rejects if there is no reply or `signal` aborts the request. */
export async function uploadRequest({ onProgress, ...upload }: UploadRequest): Promise<{ status: number }> {
  const { status } = await exchange({ method: 'POST', ...upload }, (request) => {
    if (onProgress) request.upload.onprogress = ({ loaded }) => onProgress(loaded);
  });
  return { status };
}

export interface OpenFile {
  size: number;
  slice(start: number, end: number, type: string): Blob;
  /** Deletes the file if it is temporary. */
  close(): Promise<void>;
}

/** Opens a file for sending, without its metadata. Undefined if the file doesn't exist. */
export async function openBlob(file: string, isTemporary = false): Promise<OpenFile | undefined> {
  const stored = await readFile(file);
  // damaged files are sent unchanged
  const content = stored && (await withoutOrigin(stored).catch(() => stored));
  return (
    content && {
      size: content.size,
      slice: (start, end, type) => content.slice(start, end, type),
      close: async () => {
        if (isTemporary) await deleteFile(file);
      },
    }
  );
}
