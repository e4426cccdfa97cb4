import { videoInfo } from 'platform/video';
import { expect, it, vi } from 'vitest';
import { getYoutubeStreams } from './youtube';

vi.mock('platform/video', { spy: true });

it('keeps the streams that phones can play, with their sizes if known', async () => {
  vi.mocked(videoInfo).mockResolvedValueOnce({
    title: 'Hạ Long',
    length_seconds: '62',
    view_count: 'many',
    thumbnail_url: 'https://img.test/default.jpg',
    fmt_list: [['18', '640x360'], ['22', '1280'], ['36', '1x2x3'], []],
    formats: [
      { itag: '43', url: 'webm', quality: 'medium', container: 'webm' },
      { itag: '22', url: 'hd', quality: 'hd720', container: 'mp4' },
      { itag: '18', url: 'sd', quality: 'medium', container: 'mp4' },
      { itag: '36', url: 'nameless', container: '3gp' },
      { itag: '36', quality: 'small', container: '3gp' },
    ],
  });
  expect(await getYoutubeStreams('https://youtu.be/dQw4w9WgXcQ')).toEqual({
    title: 'Hạ Long',
    playableDuration: 62_000,
    viewCount: 0,
    thumbnailUrl: 'https://img.test/hqdefault.jpg',
    thumbnailMaxResUrl: 'https://img.test/maxresdefault.jpg',
    formats: [
      { quality: 'hd720', encoding: 'mp4', url: 'hd' },
      { quality: 'medium', encoding: 'mp4', url: 'sd', width: 640, height: 360 },
    ],
    ratio: 16 / 9,
  });
  expect(videoInfo).toHaveBeenCalledExactlyOnceWith('dQw4w9WgXcQ', 'en', 'VN');
});
