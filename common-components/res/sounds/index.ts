/** The addresses of the app's sound files by their paths. Each file is loaded on its own. */
export const sounds = import.meta.glob<string>('./*.mp3', { eager: true, import: 'default', query: '?no-inline' });
