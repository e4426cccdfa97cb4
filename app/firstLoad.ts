import type { Plugin } from 'vite';

const needed = new Set<string>();

/** Finds all modules that the page needs at the start: the direct and indirect imports of its entry. */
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
 * Parts of the component library and of our own folders that are imported at the start together with others, but used
 * only by later screens. For example, animations import their own list components.
 */
const LATER_COMPONENTS =
  /react-native-web\/dist\/(?:vendor\/react-native|exports)\/(?:Animated|FlatList|SectionList|Virtualized|VirtualizeUtils|ViewabilityHelper|FillRateHelper|PanResponder|infoLog|TextInput|Touchable|Switch|Button|CheckBox|Picker|ProgressBar|ImageBackground|RefreshControl|LayoutAnimation|Modal)/;
const LATER_OWN =
  /platform\/(?:lists\/(?:SwipeRow|SectionList)|images\/ZoomImage|touch\/HoldArea|draggable\/snapping)\.|strings\/tables\/(?:(?:airVisual|app|commonAlert|dating|notification|title)Strings|appEngagementTips|commonErrors|playerLabels|tutorials)/;
const isForLater = (id: string) => LATER_COMPONENTS.test(id) || LATER_OWN.test(id);

/** Imported on demand, but at every start. */
const ALWAYS_USED = /zelto-app-base\/people\/operations\./;

/** The modules in these folders have no side effects, so unused ones can be left out. */
export const WITHOUT_EFFECTS = /\/(?:platform\/(?:lists|touch|audio|draggable|images)|zelto-app-base\/strings)\//;

/** Modules for the first load go into a single file, since loading a hundred small ones would take longer. */
const nameFirst = (id: string): string | null => ((needed.has(id) && !isForLater(id)) || ALWAYS_USED.test(id) ? 'first' : null);

/**
 * Modules that several screens use go into a second file for the same reason: a chat would need 82 files otherwise. The
 * bundler splits all others.
 */
export const FILES = [{ name: nameFirst }, { name: 'shared', minShareCount: 4 }];
