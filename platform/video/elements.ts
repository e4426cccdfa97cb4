/** Unused players. Their number never exceeds the most that were used at the same time. */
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
 * Prefers a player that has been used before: after a touch has started its sound, an iPhone lets it play sound without
 * another touch, but not a new one.
 */
export function takeElement(poster?: string): HTMLVideoElement {
  const element = idle.pop() ?? createElement();
  if (poster) element.poster = poster;
  else element.removeAttribute('poster');
  element.muted = true;
  // phones only play videos that started loading during a touch, and the URL may be known only later
  element.load();
  return element;
}

/** Releases the video's memory and connection, which even a paused player would keep. */
export function returnElement(element: HTMLVideoElement): void {
  element.pause();
  element.remove();
  element.removeAttribute('src');
  element.load();
  idle.push(element);
}
