/** URLs of the app's sounds by path. Each file is loaded separately. */
export const sounds = import.meta.glob<string>('./*.mp3', { eager: true, import: 'default', query: '?no-inline' });
