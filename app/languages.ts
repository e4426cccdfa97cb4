import type { Plugin } from 'vite';
import type { BuildSettings } from './buildSettings';

const TABLES = /zelto-app-base\/strings\/tables\//;
const LANGUAGES = ['vi', 'en', 'km'];

interface Property {
  type?: string;
  key?: { name?: string };
  value?: { start: number; end: number };
}

/** All properties below a node of the syntax tree. */
function propertiesOf(node: object): Property[] {
  const below = Object.values(node).filter((value) => typeof value === 'object' && value !== null);
  return [...('type' in node && node.type === 'Property' ? [node as Property] : []), ...below.flatMap(propertiesOf)];
}

/** Removes texts in languages that the build doesn't support. */
export function leaveOutLanguages({ PRIMARY_LANGUAGE_CODE, OTHER_LANGUAGE_CODES = '' }: BuildSettings): Plugin {
  const spoken = [PRIMARY_LANGUAGE_CODE, ...OTHER_LANGUAGE_CODES.split(',').map((code) => code.trim())];
  const unspoken = OTHER_LANGUAGE_CODES ? LANGUAGES.filter((code) => !spoken.includes(code)) : [];
  return {
    name: 'leave-out-languages',
    apply: 'build',
    transform(code, id) {
      if (!unspoken.length || !TABLES.test(id)) return undefined;
      const values = propertiesOf(this.parse(code)).flatMap(({ key, value }) =>
        value && unspoken.includes(key?.name ?? '') ? [value] : [],
      );
      const kept = values.reduceRight((text, { start, end }) => `${text.slice(0, start)}void 0${text.slice(end)}`, code);
      return { code: kept, map: null };
    },
  };
}
