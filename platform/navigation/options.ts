import type { ImageSource } from 'platform/icons';

export type ScreenOrientation = 'portrait' | 'landscape' | 'all';

export interface BarComponent {
  /** The name that the component is registered under. */
  name: string;
  passProps?: object;
}

export interface TitleComponent extends BarComponent {
  /** "center" keeps it in the middle of the bar, "fill" gives it all the room; else it stands where the system puts titles. */
  alignment?: 'center' | 'fill';
}

export interface BarButton {
  id: string;
  /** A button is an icon, a text or a component; a component answers presses by itself. */
  icon?: ImageSource;
  text?: string;
  color?: string;
  component?: BarComponent;
  accessibilityLabel?: string;
}

export interface TopBarOptions {
  visible?: boolean;
  /** The screen reaches under the bar. */
  drawBehind?: boolean;
  animate?: boolean;
  background?: { color?: string; translucent?: boolean; blur?: boolean };
  noBorder?: boolean;
  leftButtonColor?: string;
  rightButtonColor?: string;
  /** An arrow, without the title that some phones write beside it. On every screen of a stack but its first. */
  backButton?: { visible?: boolean; color?: string; showTitle?: boolean; accessibilityLabel?: string };
  title?: { text?: string; color?: string; component?: TitleComponent };
  leftButtons?: readonly BarButton[];
  rightButtons?: readonly BarButton[];
}

export interface StatusBarOptions {
  visible?: boolean;
  style?: 'light' | 'dark';
  backgroundColor?: string;
  drawBehind?: boolean;
}

export interface BottomTabsOptions {
  visible?: boolean;
  animate?: boolean;
  translucent?: boolean;
  drawBehind?: boolean;
  titleDisplayMode?: 'alwaysShow' | 'showWhenActive' | 'alwaysHide';
  backgroundColor?: string;
  /** Selects a tab when merged into the options of the tabs. Sends no tab event. */
  currentTabIndex?: number;
}

export interface BottomTabOptions {
  text?: string;
  icon?: ImageSource;
  selectedIcon?: ImageSource;
  iconInsets?: { top?: number; left?: number; bottom?: number; right?: number };
  /** An empty text or none clears it. */
  badge?: string | null;
  badgeColor?: string;
  iconColor?: string;
  selectedIconColor?: string;
  textColor?: string;
  selectedTextColor?: string;
}

export interface AnimationOption {
  enabled?: boolean;
}

export interface Options {
  layout?: { backgroundColor?: string; orientation?: readonly ScreenOrientation[] };
  topBar?: TopBarOptions;
  statusBar?: StatusBarOptions;
  /** Of the tab bar, for as long as this screen is in front. */
  bottomTabs?: BottomTabsOptions;
  /** Of the tab whose first screen carries it. */
  bottomTab?: BottomTabOptions;
  modalPresentationStyle?: 'default' | 'overCurrentContext' | 'fullScreen';
  modal?: { swipeToDismiss?: boolean };
  /** Whether a swipe from the edge may close the screen, where the system has that gesture. */
  popGesture?: boolean;
  animations?: {
    push?: AnimationOption;
    pop?: AnimationOption;
    showModal?: AnimationOption;
    dismissModal?: AnimationOption;
  };
  overlay?: {
    /** False lets touches beside the overlay's own views through to the screens below. */
    interceptTouchOutside?: boolean;
    handleKeyboardEvents?: boolean;
  };
}

type Section = Record<string, unknown>;

/** Taken over whole: what they hold is the business of components and images, never of this merge. */
const WHOLE = new Set(['component', 'icon', 'selectedIcon']);

function isSection(value: unknown): value is Section {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

function mergeSection(base: Section, changes: Section): Section {
  let merged = base;
  for (const [name, value] of Object.entries(changes)) {
    const old = base[name];
    let next = value;
    if (isSection(old) && !WHOLE.has(name)) {
      if (value === undefined) continue;
      if (isSection(value)) next = mergeSection(old, value);
    }
    if (next === old) continue;
    if (merged === base) merged = { ...base };
    merged[name] = next;
  }
  return merged;
}

/** Lays options over others, section by section. Gives back `base` itself when nothing changes. */
export function mergeOptions(base: Options, ...changes: (Options | undefined)[]): Options {
  return changes.reduce<Section>((merged, change) => (change ? mergeSection(merged, change as Section) : merged), base as Section);
}
