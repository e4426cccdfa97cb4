/*
 * Works out the app's name, colour and logo once, when the plugin is created, and lets everything
 * else draw on them. One list pairs each file name with its type and a function that makes the
 * content: the development server makes a file anew for each request, while a build emits it as an
 * asset. The page is handled separately, by replacing placeholders such as %LOGO% in its HTML.
 */
import { readFileSync } from 'node:fs';
import path from 'node:path';
import type { Plugin } from 'vite';
import type { BuildSettings } from './buildSettings';

interface GlyphMap {
  units_per_em: number;
  glyphs: { css: string; svg: { path: string; width: number } }[];
}

/** The glyphs of the app's icon font. */
const GLYPHS = path.resolve(import.meta.dirname, '../scripts/icons/appGlyphMap.json');

const PNG_SIZE = 192;
/** Share of the icon's width that the logo fills. */
const LOGO_SHARE = 0.56;

const ENTITIES: Partial<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
/**
 * All signs are replaced in one pass, so the ampersand of an inserted entity isn't escaped again.
 * Single quotes stay, so values fit only in text and in double-quoted attributes.
 */
const escape = (text: string) => text.replace(/[&<>"]/g, (sign) => ENTITIES[sign]!);

/**
 * Puts the build's name, logo and colours into the files for the home screen and into the part of the page that is
 * shown before the scripts run.
 */
export function brand(settings: BuildSettings): Plugin {
  const name = settings.REACT_APP_NAME ?? '';
  const color = settings.APP_PRIMARY_COLOR ?? '';
  const { units_per_em: size, glyphs } = JSON.parse(readFileSync(GLYPHS, 'utf8')) as GlyphMap;
  const logo = glyphs.find(({ css }) => css === settings.APP_LOGO_ICON_NAME)?.svg;
  // Stops while the plugin is being created, so a misspelled name can't lead to a build without a
  // logo.
  if (!logo) throw new Error(`APP_LOGO_ICON_NAME: the icon font has no "${settings.APP_LOGO_ICON_NAME}"`);
  // Left and top margins that centre the logo, in font units. With 1000 units per em and a glyph
  // 800 wide they are (1000 - 448) / 2 = 276 and (1000 - 560) / 2 = 220.
  const margins = [logo.width, size].map((length) => (size - length * LOGO_SHARE) / 2);

  const drawIcon = () =>
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">` +
    `<rect width="${size}" height="${size}" fill="${escape(color)}"/>` +
    `<path fill="white" transform="translate(${margins.join(' ')}) scale(${LOGO_SHARE})" d="${logo.path}"/></svg>`;

  /** For iPhones, which don't support other formats. */
  async function drawPng(): Promise<Uint8Array> {
    const CanvasKit = await (await import('canvaskit-wasm')).default();
    const surface = CanvasKit.MakeSurface(PNG_SIZE, PNG_SIZE)!;
    const canvas = surface.getCanvas();
    canvas.clear(CanvasKit.parseColorString(color));
    // From here on the canvas counts in font units, so the margins and the path serve as they do
    // in the SVG. Translating has to come before scaling by the logo's share, or the margins would
    // shrink too.
    canvas.scale(PNG_SIZE / size, PNG_SIZE / size);
    canvas.translate(margins[0]!, margins[1]!);
    canvas.scale(LOGO_SHARE, LOGO_SHARE);
    const white = new CanvasKit.Paint();
    white.setColor(CanvasKit.WHITE);
    white.setAntiAlias(true);
    canvas.drawPath(CanvasKit.Path.MakeFromSVGString(logo!.path)!, white);
    return surface.makeImageSnapshot().encodeToBytes()!;
  }

  const describeApp = () =>
    JSON.stringify({
      name,
      short_name: name,
      lang: settings.PRIMARY_LANGUAGE_CODE,
      start_url: './',
      display: 'standalone',
      orientation: 'portrait',
      theme_color: settings.APP_PRIMARY_DARK_COLOR,
      background_color: color,
      icons: [
        { src: 'icon.svg', sizes: 'any', type: 'image/svg+xml', purpose: 'any maskable' },
        { src: 'icon.png', sizes: `${PNG_SIZE}x${PNG_SIZE}`, type: 'image/png' },
      ],
    });

  const files: { name: string; type: string; make(): string | Promise<Uint8Array> }[] = [
    { name: 'manifest.json', type: 'application/manifest+json', make: describeApp },
    { name: 'icon.svg', type: 'image/svg+xml', make: drawIcon },
    { name: 'icon.png', type: 'image/png', make: drawPng },
  ];

  const texts: Partial<Record<string, string>> = { ...settings, LOGO: logo.path, LOGO_BOX: `0 0 ${logo.width} ${size}` };
  return {
    name: 'brand',
    transformIndexHtml: {
      order: 'pre',
      // A placeholder without a setting becomes empty text. As the replacement is a function, a
      // dollar sign in a value has no special meaning.
      handler: (html) => html.replace(/%([A-Z_]+)%/g, (_, setting: string) => escape(texts[setting] ?? '')),
    },
    configureServer({ middlewares }) {
      for (const { name: file, type, make } of files) {
        middlewares.use(`/${file}`, async (_request, response) => {
          response.setHeader('Content-Type', type);
          response.end(await make());
        });
      }
    },
    async generateBundle() {
      // A fixed fileName keeps the bundler from adding a hash, so the names match those in the
      // manifest.
      for (const { name: fileName, make } of files) this.emitFile({ type: 'asset', fileName, source: await make() });
    },
  };
}
