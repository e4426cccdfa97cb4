/*
 * Signs in to the app, goes through a circle of five taps several times and reports two medians
 * for each. For every tap, a watcher is put into the page first, which notes its times in the
 * global `tapAnswer`; the test then taps, waits until both times are there and reads them. Each
 * tap starts on the screen that the one before has left, so their order matters.
 */
import type { Locator, Page } from 'playwright-core';
import { startService } from 'service/service';
import { type Figure, medianOf, type Reading, SERVICE_PORT } from './tools/bench';
import { signIn } from './tools/signIn';

const MOST_UNTIL_CHANGED = 50;
const MOST_UNTIL_SHOWN = 200;
const ROUNDS = 5;
/** Until animations and loading have ended, in ms. */
const SETTLING = 2000;

/** In ms since the finger was lifted. */
interface Answer {
  /** When the first frame looked different. */
  changed: number;
  /** When the new content was visible. */
  shown: number;
}

declare global {
  var tapAnswer: Partial<Answer>;
}

/**
 * Runs inside the page, where nothing else of this module exists. It may use only its argument and
 * globals.
 */
function watchTap(text: string) {
  globalThis.tapAnswer = {};
  // Being in the document is not enough, since a screen may be there while hidden, inert or
  // outside the window.
  const isVisible = (element: Element) => {
    const { left, right, top, bottom } = element.getBoundingClientRect();
    const isInView = right > 0 && left < innerWidth && bottom > 0 && top < innerHeight;
    return isInView && !element.closest('[inert]') && element.checkVisibility({ visibilityProperty: true });
  };
  const isShown = () =>
    Array.from(document.querySelectorAll('[dir=auto]')).some(
      (element) => element.textContent.includes(text) && isVisible(element),
    );
  const watch = () => {
    // Taken as the finger is lifted, before the page's own handlers run, so their work counts.
    const start = performance.now();
    /** What the current frame shows for the first time. */
    const drawn = new Set<keyof Answer>();
    const end = () => {
      // The first time stays. Both the message and the next frame call this, and whichever comes
      // first decides.
      for (const name of drawn) tapAnswer[name] ??= performance.now() - start;
      drawn.clear();
    };
    const note = (name: keyof Answer) => {
      drawn.add(name);
      // A message posted during a frame callback is handled after that callback, normally once the
      // frame is drawn. Text found at 90 ms in a frame that takes until 104 ms thus counts as 104.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = end;
      port2.postMessage(undefined);
    };
    const changes = new MutationObserver(() => {
      // Only the first change matters. It becomes visible in the next frame, so that one is noted
      // and not the moment of the change.
      changes.disconnect();
      requestAnimationFrame(() => note('changed'));
    });
    changes.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
    // After a tap, the browser often draws another frame before it runs messages. This is the first callback of each
    // frame, so the one before is done.
    const look = () => {
      end();
      if (tapAnswer.shown) return;
      // Requested before the search, so that it stays ahead of callbacks that are added later in
      // this frame.
      requestAnimationFrame(look);
      if (isShown()) note('shown');
    };
    requestAnimationFrame(look);
  };
  // Capturing on the window comes before handlers further down. It listens once, so every tap
  // needs a new call.
  addEventListener('touchend', watch, { capture: true, once: true });
}

async function timeTap(page: Page, target: Locator, text: string): Promise<Answer> {
  // Has to be in place before the tap, or its end would be missed.
  await page.evaluate(watchTap, text);
  await target.tap();
  await page.waitForFunction(() => tapAnswer.changed && tapAnswer.shown);
  const times = (await page.evaluate(() => tapAnswer)) as Answer;
  // Keeps animations and loading of this tap out of the next one.
  await page.waitForTimeout(SETTLING);
  return times;
}

export default {
  title: 'Taps, until the screen answers',
  async measure(bench) {
    const service = await startService({ port: SERVICE_PORT });
    const page = await bench.open(bench.appUrl);
    try {
      await signIn(page);
      const tab = (name: string) => page.getByRole('tablist').last().getByRole('tab', { name });
      await tab('Vek').tap();
      // it turns the cards
      const guide = page.getByText('Vuốt qua trái - phải');
      // Waits for the guide to appear and then to go. Without the first wait, the second could end
      // before it has come.
      await guide.waitFor();
      await guide.waitFor({ state: 'detached' });
      // Comes after signing in, so that only what is measured runs slowed down.
      await bench.slowDown(page);
      await page.waitForTimeout(SETTLING);
      const visible = (locator: Locator) => locator.filter({ visible: true });
      // Locators search anew at each use, so they can be created once, even for screens that are
      // not open yet. The last tap returns to the feed, where the next round begins.
      const taps: [name: string, target: Locator, text: string][] = [
        ['Messages', tab('Tin nhắn'), 'Hội mê ăn'],
        ['a chat', visible(page.getByText('Trần Minh')).first(), 'Ăn no quá, mai chạy bù nha'],
        ['back from it', visible(page.getByRole('button', { name: 'Quay lại' })).last(), 'Hội mê ăn'],
        ['Notifications', tab('Thông báo'), 'đã bình luận vào vop của bạn'],
        ['the feed', tab('Vek'), 'Nguyễn Hữu Cảnh lại thành sông'],
      ];
      // `map` gives each tap an array of its own, which `fill` with one array would not.
      const answers = taps.map((): Answer[] => []);
      for (let round = 0; round < ROUNDS; round += 1) {
        for (const [index, [, target, text]] of taps.entries()) {
          answers[index]!.push(await timeTap(page, target, text));
        }
      }
      // The budgets are compared with the exact medians, not the rounded ones: 50.4 is shown as 50
      // but exceeds a budget of 50. The two medians of a tap may come from different rounds.
      return taps.flatMap(([name], index): Reading[] => {
        const changed = medianOf(answers[index]!.map((times) => times.changed));
        const shown = medianOf(answers[index]!.map((times) => times.shown));
        return [
          {
            name: `${name}: first changed frame, ms`,
            value: changed.toFixed(0),
            budget: String(MOST_UNTIL_CHANGED),
            isWithin: changed <= MOST_UNTIL_CHANGED,
          },
          {
            name: `${name}: content, ms`,
            value: shown.toFixed(0),
            budget: String(MOST_UNTIL_SHOWN),
            isWithin: shown <= MOST_UNTIL_SHOWN,
          },
        ];
      });
    } finally {
      // Also reached when a tap fails, so the port is free for the next figure.
      await page.context().close();
      await service.close();
    }
  },
} satisfies Figure;
