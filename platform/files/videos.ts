import { drawJpeg } from './drawJpeg';

/** How long a browser may take to examine a video, in ms. */
const TIMEOUT = 10_000;

/** Opens a video for `read` without showing it. Resolves to undefined if the browser can't play it. */
export function inspectVideo<Result>(
  file: Blob,
  read: (video: HTMLVideoElement) => Promise<Result>,
): Promise<Result | undefined> {
  const video = document.createElement('video');
  const source = URL.createObjectURL(file);
  let timer: ReturnType<typeof setTimeout>;
  return new Promise<Result | undefined>((resolve) => {
    const giveUp = () => resolve(undefined);
    video.onloadedmetadata = () => void read(video).then(resolve, giveUp);
    video.onerror = giveUp;
    timer = setTimeout(giveUp, TIMEOUT);
    video.preload = 'metadata';
    video.muted = true;
    video.playsInline = true;
    video.src = source;
    video.load();
  }).finally(() => {
    clearTimeout(timer);
    video.removeAttribute('src');
    video.load();
    URL.revokeObjectURL(source);
  });
}

function seek(video: HTMLVideoElement, seconds: number): Promise<unknown> {
  const done = new Promise((resolve) => video.addEventListener('seeked', resolve, { once: true }));
  video.currentTime = seconds;
  return done;
}

/** In milliseconds. */
export async function measureDuration(video: HTMLVideoElement): Promise<number | undefined> {
  // videos recorded in a browser don't contain their length; it is known after seeking to the end
  if (video.duration === Infinity) await seek(video, Number.MAX_SAFE_INTEGER);
  return Number.isFinite(video.duration) ? Math.round(1000 * video.duration) : undefined;
}

/** In seconds. The first frame of many videos is black. */
const STILL_TIME = 0.2;

/** A picture from the beginning of a video, at most `maxWidth` wide. */
export async function takeStill(video: HTMLVideoElement, maxWidth: number): Promise<Blob | null> {
  await seek(video, Math.min(STILL_TIME, video.duration / 2));
  const width = Math.min(maxWidth, video.videoWidth);
  const height = Math.round((width * video.videoHeight) / video.videoWidth);
  return drawJpeg(video, { width, height }, 0.8);
}
