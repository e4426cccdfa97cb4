/*
 * Runs the app's real tables through changes of language and checks the texts that come out,
 * including those of a table loaded late and the lookups in wording. The language is state shared
 * by all tables, so afterEach puts Vietnamese back for the next test. textsOf flattens tables to
 * pairs of path and text, which makes them comparable.
 */
import { afterEach, expect, test } from 'vitest';
import * as appTables from './app';
import * as commonTables from './common';
import { setLanguage } from './language';
import { getPermissionName, getSexString } from './wording';

afterEach(() => setLanguage('vi'));

/** All texts by their paths, such as "alertStrings.abortFeed.title". */
function textsOf(record: object, path = ''): [path: string, text: string][] {
  // Lists are walked like objects, so their entries get paths such as "buttons.0". The functions
  // setLanguage and formatString are skipped, being neither text nor object.
  return Object.entries(record).flatMap(([key, value]) => {
    if (typeof value === 'string') return [[path + key, value] as [string, string]];
    return typeof value === 'object' ? textsOf(value, `${path}${key}.`) : [];
  });
}

test('changing the language affects all tables and the page', () => {
  const tables = { ...appTables, ...commonTables };
  // The texts are copied out before the switch, because setLanguage overwrites the same table
  // objects.
  const before = Object.values(tables).map((table) => textsOf(table));
  setLanguage('en');
  Object.keys(tables).forEach((name, index) => {
    // One differing text is enough for a table to pass; the name tells which table failed.
    expect(textsOf(tables[name as keyof typeof tables]), name).not.toEqual(before[index]);
  });
  expect(document.documentElement.lang).toBe('en');
});

test('a table that is loaded after the change uses the new language', async () => {
  setLanguage('en');
  // Has to follow the switch: a table picks its first texts while its module loads, and a static
  // import would load it too early.
  const { muteSettingStrings } = await import('./chat');
  const english = textsOf(muteSettingStrings);
  setLanguage('vi');
  // Shows that the late table was also registered for later changes, not just filled correctly
  // once.
  expect(textsOf(muteSettingStrings)).not.toEqual(english);
  expect(english.map(([, text]) => text).join()).toMatch(/hour/);
});

test('no translation has a placeholder that is missing in the Vietnamese text', () => {
  const places = (text: string): string[] => text.match(/\{\d\}/g) ?? [];
  // Texts are matched by position, so each language must yield the same number of texts in the
  // same order.
  const vietnamese = textsOf({ ...appTables, ...commonTables }).map(([, text]) => places(text));
  for (const language of ['en', 'km']) {
    setLanguage(language);
    // A translation may leave a placeholder out, but not add one: "{0} {1}" is reported if the
    // Vietnamese text has only "{0}", since callers may pass no second value.
    const wrong = textsOf({ ...appTables, ...commonTables }).filter(([, text], index) =>
      places(text).some((place) => !vietnamese[index]!.includes(place)),
    );
    expect(wrong).toEqual([]);
  }
});

test('genders and permissions have names, but permissions have none in Khmer', () => {
  const { commonLabels, permissionStrings } = commonTables;
  expect(['female', 'male', 'Female', undefined].map(getSexString)).toEqual([
    commonLabels.sexFemale,
    commonLabels.sexMale,
    null,
    null,
  ]);
  // Read now, because the next switch replaces this field.
  const vietnamese = permissionStrings.room_send_text;
  setLanguage('en');
  expect(getPermissionName('room_send_text')).not.toBe(vietnamese);
  setLanguage('km');
  // The first name falls back to Vietnamese for lack of a Khmer text. "setLanguage" is a member of
  // the table but not a permission, so the lookup must not return the function.
  expect(['room_send_text', 'room_member_add', 'setLanguage'].map(getPermissionName)).toEqual([vietnamese, null, null]);
});
