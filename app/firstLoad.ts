import type { Plugin } from 'vite';

const needed = new Set<string>();

/** Finds what the page can't do without: all that its entry imports, and that in turn. */
export function findFirstLoad(): Plugin {
  return {
    name: 'find-first-load',
    apply: 'build',
    buildEnd() {
      needed.clear();
      const add = (id: string) => {
        if (needed.has(id)) return;
        needed.add(id);
        this.getModuleInfo(id)?.importedIds.forEach(add);
      };
      for (const id of this.getModuleIds()) if (this.getModuleInfo(id)?.isEntry) add(id);
    },
  };
}

/**
 * What the component set offers through the same door as everything else, though only later screens take it: animations
 * bring its lists along.
 */
const LATER = /react-native-web\/dist\/(?:vendor\/react-native|exports)\/(?:Animated|FlatList|SectionList|Virtualized|VirtualizeUtils|ViewabilityHelper|FillRateHelper|PanResponder|infoLog|TextInput|Touchable|Switch|Button|CheckBox|Picker|ProgressBar|ImageBackground|RefreshControl|LayoutAnimation|Modal)/;

/** It comes in one file: a hundred small ones would queue for the line. Everything else is split as it is needed. */
export const nameChunk = (id: string): string | null => (needed.has(id) && !LATER.test(id) ? 'first' : null);
