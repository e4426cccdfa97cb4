// @vitest-environment node
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { expect, it } from 'vitest';
import { brand } from './brand';
import { BUILD_SETTINGS, type BuildSettings } from './buildSettings';

type Files = Partial<Record<string, string | Uint8Array>>;

/** All files except the scripts of a build with these settings. */
async function make(settings: BuildSettings): Promise<Files> {
  // The plugin type allows several forms for each hook, so the cast picks the ones that brand
  // returns. They can then run without a bundler.
  const { transformIndexHtml, generateBundle } = brand({ ...BUILD_SETTINGS, ...settings }) as unknown as {
    transformIndexHtml: { handler(html: string): string };
    generateBundle(this: object): Promise<void>;
  };
  const page = readFileSync(path.join(import.meta.dirname, 'index.html'), 'utf8');
  const files: Files = { page: transformIndexHtml.handler(page) };
  const emitFile = ({ fileName, source }: { fileName: string; source: string }) => (files[fileName] = source);
  // emitFile is all that this hook uses of the bundler's context, so an object with it alone is
  // enough.
  await generateBundle.call({ emitFile });
  return files;
}

it('shows a build’s own name, logo and colours on the home screen and before its scripts run', async () => {
  const standard = await make({});
  const own = await make({
    REACT_APP_NAME: 'Chợ & Phố',
    APP_PRIMARY_COLOR: '#123456',
    APP_PRIMARY_DARK_COLOR: '#654321',
    APP_LOGO_ICON_NAME: 'friends',
  });
  // The name is escaped in the HTML, while the manifest holds it unchanged, as JSON needs no
  // entities.
  expect(own.page).toContain('<title>Chợ &amp; Phố</title>');
  expect(own.page).toMatch(/#splash \{[^}]*background: #123456/);
  expect(own.page).toContain('name="theme-color" content="#654321"');
  expect(JSON.parse(own['manifest.json'] as string)).toMatchObject({
    name: 'Chợ & Phố',
    theme_color: '#654321',
    background_color: '#123456',
  });
  // Finds the first path in the page whose first attribute is d. In icon.svg the path starts with
  // fill, so that file is only searched for the same outline.
  const logoOf = ({ page }: Files) => /<path d="(.+?)"/.exec(page as string)![1]!;
  expect(logoOf(own)).not.toBe(logoOf(standard));
  expect(own['icon.svg']).toContain(logoOf(own));
  expect(own['icon.svg']).toContain('#123456');
  expect(Buffer.from(own['icon.png'] as Uint8Array).equals(standard['icon.png'] as Uint8Array)).toBe(false);
  // The error comes from brand itself, before any hook runs.
  expect(() => brand({ ...BUILD_SETTINGS, APP_LOGO_ICON_NAME: 'none' })).toThrow('APP_LOGO_ICON_NAME');
});
