import { build } from 'platform/device';
import { filterLocalizedStrings } from 'zelto-app-base/model/text';

export type Language = 'vi' | 'en' | 'km';

type Value = string | readonly string[];

/** One text in its languages, side by side. Khmer may lack it. */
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
  /** A language that the table lacks shows the texts of its first one. */
  setLanguage(code: string): void;
  /** Puts the values in the places of "{0}", "{1}" and so on; the format may come from any table. */
  formatString(format: string, ...values: (string | number | null | undefined)[]): string;
};

/** Those of the languages that this build speaks, its primary one first. */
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

/** Switches every table, those too that are loaded later. */
export function switchTables(code: string): void {
  current = code;
  for (const table of tables) table.setLanguage(code);
}

/**
 * A table whose keys read as texts of the current language, or of the first one where that lacks the key. A switch
 * lays the new texts into the table, so that a read costs no more than that of a plain record.
 */
export function stringTable<Table extends Rows>(languages: readonly Language[], rows: Table): StringTable<Table> {
  const table = {
    setLanguage(code: string) {
      const current = languages.filter((language) => language === code);
      Object.assign(table, readTexts(rows, [...current, ...languages]));
    },
    formatString,
  };
  table.setLanguage(current ?? languages[0]!);
  tables.push(table);
  return table as StringTable<Table>;
}
