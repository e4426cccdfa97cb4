import { startService } from 'service/service';
import type { Bench, Figure } from './tools/bench';
import { recordFrames, type Frame } from './tools/frames';
import { openRows, scrollThere, shareOfSmooth, SMOOTH, SMOOTH_SHARE } from './tools/scrolling';

interface Run {
  frames: Frame[];
  seconds: number;
}

/** Scrolls through posts for as long as a video is on its way. */
async function sendVideo(bench: Bench, address: string): Promise<Run> {
  const page = await openRows(bench, address);
  const start = Date.now();
  let seconds = 0;
  const frames = await recordFrames(page, async () => {
    const sending = page.evaluate(() => globalThis.sendVideo()).then(() => {
      seconds = (Date.now() - start) / 1000;
    });
    for (let distance = -12_000; !seconds; distance = -distance) await scrollThere(page, distance);
    await sending;
  });
  await page.context().close();
  return { frames, seconds };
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
      {
        name: `frames within ${SMOOTH} ms`,
        value: `${shareOfSmooth(own).toFixed(1)} % of ${own.frames.length}`,
        yardstick: `${shareOfSmooth(plain).toFixed(1)} % of ${plain.frames.length}`,
        budget: `${SMOOTH_SHARE} %`,
        isWithin: shareOfSmooth(own) >= SMOOTH_SHARE,
      },
      { name: 'longest frame, ms', value: longestOf(own), yardstick: longestOf(plain) },
      { name: 'time, s', value: own.seconds.toFixed(1), yardstick: plain.seconds.toFixed(1) },
    ];
  },
} satisfies Figure;
