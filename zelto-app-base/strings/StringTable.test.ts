/*
 * Checks which language each text of a table ends up in, for builds with different language
 * settings, and how numbered placeholders are filled. StringTable keeps its tables and current
 * language in module variables, so loadWith gives each build a newly loaded module, and afterEach
 * removes the build settings again.
 */
import { afterEach, expect, test, vi } from 'vitest';

async function loadWith(build: PhoneTest['build']) {
  // Without the reset, the import below would return the module of the case before, with its
  // tables and current language.
  vi.resetModules();
  // Has to be set before the import, so that modules reading it while they load find this build.
  globalThis.phoneTest = { build };
  return import('./StringTable');
}

afterEach(() => {
  globalThis.phoneTest = undefined;
});

// "refresh" has no Khmer, so it shows the fallback: with Khmer as the primary language it is
// "Refresh", because English is next in the list. Empty `others` sets no limit, while "en" alone
// shuts Khmer out. In the last case the primary language "fr" is in no table, and Khmer is shown
// although `others` names only "vi".
test.each([
  { primary: 'vi', others: '', current: 'km', close: 'បិទ', refresh: 'Làm mới' },
  { primary: 'vi', others: ' en , km ', current: 'km', close: 'បិទ', refresh: 'Làm mới' },
  { primary: 'vi', others: 'en', current: 'km', close: 'Đóng', refresh: 'Làm mới' },
  { primary: 'vi', others: 'km', current: 'en', close: 'Đóng', refresh: 'Làm mới' },
  { primary: 'en', others: '', current: 'km', close: 'បិទ', refresh: 'Refresh' },
  { primary: 'km', others: '', current: 'fr', close: 'បិទ', refresh: 'Refresh' },
  { primary: 'fr', others: 'vi', current: 'km', close: 'បិទ', refresh: 'Refresh' },
])('a build with $primary and $others shows $current', async ({ primary, others, current, ...texts }) => {
  const { buildLanguages, stringTable } = await loadWith({ PRIMARY_LANGUAGE_CODE: primary, OTHER_LANGUAGE_CODES: others });
  // English is given first on purpose here: that "vi" builds still fall back to "Làm mới" proves
  // that the primary language is moved to the front.
  const table = stringTable(buildLanguages('en', 'vi', 'km'), {
    close: { vi: 'Đóng', en: 'Close', km: 'បិទ' },
    refresh: { vi: 'Làm mới', en: 'Refresh' },
    alert: { title: { vi: 'Làm mới', en: 'Refresh' }, buttons: { vi: ['Đóng'], en: ['Close'], km: ['បិទ'] } },
  });
  table.setLanguage(current);
  // The nested title and the list of buttons must follow the same fallback as the two texts at the
  // top level.
  expect(table).toMatchObject({ ...texts, alert: { title: texts.refresh, buttons: [texts.close] } });
});

test('values replace their numbered placeholders', async () => {
  const { stringTable } = await import('./StringTable');
  const { formatString } = stringTable(['vi'], {});
  // A value that itself looks like a placeholder is inserted as it is and not replaced a second
  // time.
  expect(formatString('{1} removed {0}, {1}!', 'An', '{0}')).toBe('{0} removed An, {0}!');
  // Only null and undefined become empty text; the number 0 must be printed.
  expect(formatString('{0} of {1}{2}', 0, 1234, undefined)).toBe('0 of 1234');
  expect(formatString('no place', 'An')).toBe('no place');
});
