/*
 * Opens the card fixture in a real browser, fills its store, and shows the cards one after
 * another. Problems are collected over all cards and compared at the end, so one failing run lists
 * them all.
 */
import { expect, test } from 'vitest';
import { listControls } from '../../../e2e/app';
import { newPhone, openFixture } from '../../../e2e/phone';
import { buildFor, newService } from '../../../e2e/service';

test('every card fits a small phone, and each control has a role and a name for screen readers', async () => {
  const build = buildFor(await newService());
  const phone = await newPhone({ viewport: { width: 320, height: 420 } });
  const page = await openFixture('zelto-app-base/home/cards/cards.fixture.tsx', { build }, phone);
  await page.waitForFunction(() => globalThis.cardsFixture);
  const names = await page.evaluate(async () => {
    cardsFixture.signIn('lan');
    cardsFixture.addPhotos();
    await cardsFixture.suggestFriends();
    return cardsFixture.names;
  });
  const faults: string[] = [];
  for (const name of names) {
    await page.evaluate((shown) => cardsFixture.show(shown), name);
    await page.getByTestId(name).waitFor();
    const controls = await listControls(page);
    // A text counts as cut if it ends beyond the window or is over one pixel wider than its box:
    // 101 in 100 passes, 102 does not.
    const cutTexts = await page.evaluate(() =>
      Array.from(document.querySelectorAll('#root [dir=auto]'))
        .filter((text) => text.getBoundingClientRect().right > innerWidth || text.scrollWidth > text.clientWidth + 1)
        .map(({ textContent }) => textContent),
    );
    // Accepts "button: Close", but neither "generic: Close" nor a role without a name.
    faults.push(...controls.filter((control) => !/^(?!generic)\w+: ./.test(control)).map((control) => `${name}: ${control}`));
    faults.push(...cutTexts.map((text) => `${name} cuts "${text}"`));
  }
  expect(faults).toEqual([]);
});
