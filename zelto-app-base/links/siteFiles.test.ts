/*
 * Checks that stored pages can be read back as they were written, and which input leads to no
 * file.
 */
import { expect, test } from 'vitest';
import { readFile, writeFile } from 'platform/files';
import { readSite, writeSite } from './siteFiles';

const link = 'https://tuoitre.vn/pho';
const text = { type: 'text', tag: 'p', content: 'Phở\nbò' };

test('a page is stored under its link, one block per line, and is read completely or not at all', async () => {
  // The second write below must replace this one and drop its null block.
  await writeSite({ link, contents: [text] });
  const path = await writeSite({ link, contents: [text, null, { type: 'image', url: 'a', ratio: 2 }] });
  expect(path).toMatch(/^\/caches\/zelto\/sites\/[0-9a-f]{40}\.data$/);
  expect(await (await readFile(path!))!.text()).toBe(
    '{"type":"text","tag":"p","content":"Phở\\nbò"}\n{"type":"image","url":"a","ratio":2}',
  );
  expect(await readSite(path)).toEqual([text, { type: 'image', url: 'a', ratio: 2 }]);
  // The last line is cut off, so the result is null although the first line is valid.
  await writeFile(path!, '{"type":"text"}\n{"type":');
  expect([await readSite(path), await readSite('/caches/none'), await readSite(null)]).toEqual([null, null, null]);
});

// There is nothing to store if the link is blank, or if no blocks are left once null ones are
// dropped.
test.each([[{ link: '', contents: [text] }], [{ link, contents: [] }], [{ link, contents: [null] }], [{ link }]])(
  'writes no file for %j',
  async (site) => expect(await writeSite(site)).toBeNull(),
);
