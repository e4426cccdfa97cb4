import { coverPage } from 'platform/dialogs/coverPage';
import './youtube.css';

/** What YouTube tells of a video, in its own names. */
export interface YoutubeInfo {
  title?: string;
  length_seconds?: string;
  view_count?: string;
  account_playback_token?: string;
  thumbnail_url?: string;
  /** Of each stream its itag and its size, as "640x360". */
  fmt_list?: readonly (readonly string[])[];
  /** The best first. The container is "mp4" or the like. */
  formats: readonly { itag?: string; url?: string; quality?: string; container?: string }[];
}

/**
 * A page learns nothing of YouTube's videos but their still pictures: there are never any streams, and the video plays in
 * YouTube's own player.
 */
export async function videoInfo(id: string, _lang: string, _region: string): Promise<YoutubeInfo> {
  return { thumbnail_url: `https://i.ytimg.com/vi/${encodeURIComponent(id)}/default.jpg`, formats: [] };
}

export interface YoutubePlayerOptions {
  id: string;
  autoplay?: boolean;
  /** In seconds. */
  startTime?: number;
  /** What the button is called that closes the player. */
  closeLabel: string;
}

/** Covers the app with YouTube's own player until the user closes it. */
export function openPlayer({ id, autoplay = false, startTime = 0, closeLabel }: YoutubePlayerOptions): Promise<void> {
  const dialog = document.createElement('dialog');
  dialog.className = 'youtube-player';
  // another address in the same frame would be a step of its own for the back button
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
