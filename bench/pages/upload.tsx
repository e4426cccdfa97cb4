// The rows of `rows.tsx`, and a video that is uploaded meanwhile to `&service=`. The baseline uploads it in one piece.
import './rows';
import { writeFile } from 'platform/files';
import { setConfigs } from 'zelto-app-base/model/configs';
import { sendFile } from 'zelto-app-base/media/sendFile';

declare global {
  var sendVideo: () => Promise<unknown>;
}

const query = new URLSearchParams(location.search);
const service = query.get('service')!;
const path = '/downloads/video.mp4';
const token = 'lan.bench';

setConfigs({ mediaBaseUrl: service });

const video = new Blob(Array.from({ length: Number(query.get('megabytes')) }, () => new Uint8Array(1_000_000)));

globalThis.sendVideo = async () => {
  if (query.has('plain')) {
    return fetch(`${service}/media/chunkUpload`, { method: 'POST', headers: { 'X-ACCESS-TOKEN': token }, body: video });
  }
  await writeFile(path, video);
  const { signal } = new AbortController();
  return sendFile({ token, path, isTemporary: true, chunkSize: 2_000_000, onProgress() {}, signal });
};
