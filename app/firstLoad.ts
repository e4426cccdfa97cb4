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
 * What the component set and our own folders offer through the same door as everything else, though only later screens take
 * it: animations bring their lists along.
 */
const LATER_COMPONENTS = /react-native-web\/dist\/(?:vendor\/react-native|exports)\/(?:Animated|FlatList|SectionList|Virtualized|VirtualizeUtils|ViewabilityHelper|FillRateHelper|PanResponder|infoLog|TextInput|Touchable|Switch|Button|CheckBox|Picker|ProgressBar|ImageBackground|RefreshControl|LayoutAnimation|Modal)/;
const LATER_OWN =
  /platform\/(?:lists\/(?:SwipeRow|SectionList)|images\/ZoomImage|touch\/HoldArea|draggable\/snapping)\.|strings\/tables\/(?:(?:airVisual|app|commonAlert|dating|notification|title)Strings|appEngagementTips|commonErrors|tutorials)/;
const isForLater = (id: string) => LATER_COMPONENTS.test(id) || LATER_OWN.test(id);

/** Whoever takes something from these folders takes only that: nothing in them happens by itself. */
export const WITHOUT_EFFECTS = /\/(?:platform\/(?:lists|touch|audio|draggable|images)|zelto-app-base\/strings)\//;

/** It comes in one file: a hundred small ones would queue for the line. Everything else is split as it is needed. */
export const nameChunk = (id: string): string | null => (needed.has(id) && !isForLater(id) ? 'first' : null);
