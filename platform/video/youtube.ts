import { coverPage } from 'platform/dialogs/coverPage';
import './youtube.css';

/** YouTube's data about a video, with YouTube's own names. */
export interface YoutubeInfo {
  title?: string;
  length_seconds?: string;
  view_count?: string;
  account_playback_token?: string;
  thumbnail_url?: string;
  /** Id and size of each stream, for example "640x360". */
  fmt_list?: readonly (readonly string[])[];
  /** The best format first. `container` is "mp4" for example. */
  formats: readonly { itag?: string; url?: string; quality?: string; container?: string }[];
}

/**
 * A page can only get the preview pictures of YouTube videos, not their streams. The video plays in YouTube's own
 * player.
 */
export async function videoInfo(id: string, _lang: string, _region: string): Promise<YoutubeInfo> {
  return { thumbnail_url: `https://i.ytimg.com/vi/${encodeURIComponent(id)}/default.jpg`, formats: [] };
}

export interface YoutubePlayerOptions {
  id: string;
  autoplay?: boolean;
  /** In seconds. */
  startTime?: number;
  closeLabel: string;
}

/** Shows YouTube's own player above the app until the user closes it. */
export function openPlayer({ id, autoplay = false, startTime = 0, closeLabel }: YoutubePlayerOptions): Promise<void> {
  const dialog = document.createElement('dialog');
  dialog.className = 'youtube-player';
  // a new frame each time, since another URL in the same frame would add a step to the browser's history
  const frame = document.createElement('iframe');
  const settings = new URLSearchParams({ autoplay: autoplay ? '1' : '0', start: String(startTime), playsinline: '1', rel: '0' });
  frame.src = `https://www.youtube.com/embed/${encodeURIComponent(id)}?${settings}`;
  frame.allow = 'autoplay; encrypted-media; fullscreen; picture-in-picture';
  frame.referrerPolicy = 'strict-origin-when-cross-origin';
  const button = document.createElement('button');
  button.type = 'button';
  button.textContent = '✕';
  button.ariaLabel = closeLabel;
  button.addEventListener('click', () => dialog.close());
  dialog.append(button, frame);
  return coverPage(dialog);
}
