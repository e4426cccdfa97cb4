import { build } from 'platform/device';
import { filterLocalizedStrings } from 'zelto-app-base/model/text';

export type Language = 'vi' | 'en' | 'km';

type Value = string | readonly string[];

/** One text in all languages. Khmer is optional. */
interface Translations {
  readonly vi: Value;
  readonly en: Value;
  readonly km?: Value;
}

interface Rows {
  readonly [key: string]: Translations | Rows;
}

type Texts<Table> = {
  readonly [Key in keyof Table]: Table[Key] extends { readonly vi: infer Text } ? Text : Texts<Table[Key]>;
};

export type StringTable<Table> = Texts<Table> & {
  /** Unsupported languages use the texts of the table's first language. */
  setLanguage(code: string): void;
  /** Replaces "{0}", "{1}" and so on by the values. The format may come from any table. */
  formatString(format: string, ...values: (string | number | null | undefined)[]): string;
};

/** Returns those of the given languages that this build supports, the primary one first. */
export function buildLanguages(...languages: Language[]): readonly Language[] {
  const { PRIMARY_LANGUAGE_CODE, OTHER_LANGUAGE_CODES } = build;
  const spoken = filterLocalizedStrings(
    Object.fromEntries(languages.map((language) => [language, language])),
    PRIMARY_LANGUAGE_CODE || 'vi',
    OTHER_LANGUAGE_CODES ? OTHER_LANGUAGE_CODES.split(',').map((code) => code.trim()) : undefined,
  );
  return Object.values(spoken);
}

const isTranslations = (row: Translations | Rows): row is Translations => 'vi' in row;

function readTexts(rows: Rows, languages: readonly Language[]): object {
  return Object.fromEntries(
    Object.entries(rows).map(([key, row]) => {
      if (!isTranslations(row)) return [key, readTexts(row, languages)];
      const language = languages.find((code) => row[code] !== undefined);
      return [key, language && row[language]];
    }),
  );
}

function formatString(format: string, ...values: (string | number | null | undefined)[]): string {
  return format.replace(/\{(\d+)\}/g, (_, index) => String(values[index] ?? ''));
}

const tables: { setLanguage(code: string): void }[] = [];
let current: string | undefined;

/** English texts by table and key, if the build has removed them from the tables. */
let english: { readonly [table: string]: object } = {};

/** They are used from the next change of the language on. */
export function addEnglish(texts: { readonly [table: string]: object }): void {
  english = texts;
}

/** Changes the language of all tables, including those that are loaded later. */
export function switchTables(code: string): void {
  current = code;
  for (const table of tables) table.setLanguage(code);
}

/**
 * Creates a table with the texts of the current language. Missing texts come from the first language. Changing the
 * language copies the new texts into the table, so that reading is as fast as with a plain object. The build adds the name.
 */
export function stringTable<Table extends Rows>(languages: readonly Language[], rows: Table, name = ''): StringTable<Table> {
  const table = {
    setLanguage(code: string) {
      const current = languages.filter((language) => language === code);
      Object.assign(table, readTexts(rows, [...current, ...languages]), code === 'en' && english[name]);
    },
    formatString,
  };
  table.setLanguage(current ?? languages[0]!);
  tables.push(table);
  return table as StringTable<Table>;
}
