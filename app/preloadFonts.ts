import type { Plugin } from 'vite';

/** The icon fonts of the first screen's bars, which the first screen needs. */
const FONTS = ['app', 'AntDesign', 'Feather', 'Ionicons', 'MaterialIcons'].map((name) => `${name}.woff2`);

/**
 * Lets the browser load these fonts together with the scripts. Otherwise it would load them only after the scripts run.
 */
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
