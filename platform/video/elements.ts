/** Players without a video. There are never more than have played at the same time. */
const idle: HTMLVideoElement[] = [];

function createElement(): HTMLVideoElement {
  const element = document.createElement('video');
  element.playsInline = true;
  element.disableRemotePlayback = true;
  element.tabIndex = -1;
  element.style.cssText = 'position: absolute; inset: 0; width: 100%; height: 100%';
  return element;
}

/**
 * A player that has played before comes first: an iPhone lets it go on sounding by itself once a touch has started it, which
 * it grants to no new one.
 */
export function takeElement(poster?: string): HTMLVideoElement {
  const element = idle.pop() ?? createElement();
  if (poster) element.poster = poster;
  else element.removeAttribute('poster');
  element.muted = true;
  // phones play only what a touch has begun to load, and the address may be known long after the touch
  element.load();
  return element;
}

/** Lets go of the video, of the memory it takes and of its connection, which even a paused player would keep. */
export function returnElement(element: HTMLVideoElement): void {
  element.pause();
  element.remove();
  element.removeAttribute('src');
  element.load();
  idle.push(element);
}
