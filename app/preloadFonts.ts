import type { Plugin } from 'vite';

/** Their icons stand in the bars of the first screen, which waits for them. */
const FONTS = ['app', 'AntDesign', 'Feather', 'Ionicons', 'MaterialIcons'].map((name) => `${name}.woff2`);

/** Has the browser fetch these fonts beside the scripts, which would ask for them only once they run. */
export function preloadFonts(): Plugin {
  return {
    name: 'preload-fonts',
    apply: 'build',
    transformIndexHtml: (_, { bundle = {} }) =>
      Object.values(bundle)
        .filter((file) => file.type === 'asset' && file.names.some((name) => FONTS.includes(name)))
        .map(({ fileName }) => ({
          tag: 'link',
          attrs: { rel: 'preload', as: 'font', crossorigin: true, href: `/${fileName}` },
          injectTo: 'head',
        })),
  };
}
