/*
 * Measures how smoothly a page of posts scrolls while that same page uploads a video, once for the
 * app's page and once for the plain one. The two runs follow each other and share one service,
 * which is closed only after both. In each run the swipes go on until the upload ends, so the
 * recorded frames cover all of it.
 */
import { startService } from 'service/service';
import type { Bench, Figure } from './tools/bench';
import { record, type Recording } from './tools/frames';
import { openRows, readWork, scrollThere } from './tools/scrolling';

interface Run extends Recording {
  seconds: number;
}

/** Scrolls through posts while a video is being uploaded. */
async function sendVideo(bench: Bench, address: string): Promise<Run> {
  const page = await openRows(bench, address);
  const start = Date.now();
  // Doubles as the signal to stop: it stays 0 while the upload runs, and the loop below starts
  // another swipe as long as it is 0.
  let seconds = 0;
  const recording = await record(page, async () => {
    const sending = page
      .evaluate(() => globalThis.sendVideo())
      .then(() => {
        seconds = (Date.now() - start) / 1000;
      });
    // A swipe already under way is finished first, so the recording can last up to one swipe
    // longer than `seconds`.
    for (let distance = -12_000; !seconds; distance = -distance) await scrollThere(page, distance);
    await sending;
  });
  await page.context().close();
  return { ...recording, seconds };
}

const longestOf = ({ frames }: Run) => Math.max(...frames.map(({ time }) => time)).toFixed(0);

export default {
  title: 'Scrolling through posts while 50 MB are stored and sent',
  async measure(bench) {
    const service = await startService({ port: 0 });
    const query = { rows: 'posts', count: 1000, megabytes: 50, service: service.url };
    const own = await sendVideo(bench, bench.pageUrl('upload', query));
    const plain = await sendVideo(bench, bench.pageUrl('upload', { ...query, plain: '' }));
    await service.close();
    return [
      ...readWork([own], [plain]),
      { name: 'longest frame, ms', value: longestOf(own), yardstick: longestOf(plain) },
      { name: 'time, s', value: own.seconds.toFixed(1), yardstick: plain.seconds.toFixed(1) },
    ];
  },
} satisfies Figure;
