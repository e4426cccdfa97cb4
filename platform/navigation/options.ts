import type { ImageSource } from 'platform/icons';

export type ScreenOrientation = 'portrait' | 'landscape' | 'all';

export interface BarComponent {
  /** The registered name of the component. */
  name: string;
  passProps?: object;
}

interface TitleComponent extends BarComponent {
  /**
   * "center" puts the title in the middle of the bar, and "fill" gives it all the space. By default it is where the
   * system puts titles.
   */
  alignment?: 'center' | 'fill';
}

export interface BarButton {
  id: string;
  /** A button is an icon, a text or a component. Components handle presses themselves. */
  icon?: ImageSource;
  text?: string;
  color?: string;
  component?: BarComponent;
  accessibilityLabel?: string;
}

export interface TopBarOptions {
  visible?: boolean;
  /** Whether the screen extends below the bar. */
  drawBehind?: boolean;
  animate?: boolean;
  background?: { color?: string; translucent?: boolean; blur?: boolean };
  noBorder?: boolean;
  leftButtonColor?: string;
  rightButtonColor?: string;
  /**
   * An arrow, without the title that some phones show next to it. Present on every screen of a stack except the first.
   */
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
  /** An empty string or null clears it. */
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
  /** Options of the tab bar while this screen is in front. */
  bottomTabs?: BottomTabsOptions;
  /** Options of the tab, if this is its first screen. */
  bottomTab?: BottomTabOptions;
  modalPresentationStyle?: 'default' | 'overCurrentContext' | 'fullScreen';
  modal?: { swipeToDismiss?: boolean };
  /** Whether a swipe from the edge can close the screen, if the system has that gesture. */
  popGesture?: boolean;
  animations?: {
    push?: AnimationOption;
    pop?: AnimationOption;
    showModal?: AnimationOption;
    dismissModal?: AnimationOption;
  };
  overlay?: {
    /** If false, touches beside the overlay's own views reach the screens below. */
    interceptTouchOutside?: boolean;
    handleKeyboardEvents?: boolean;
  };
}

type Section = Record<string, unknown>;

/** Replaced as a whole, since their content belongs to components and images. */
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

/** Merges options section by section. Returns `base` itself if nothing changes. */
export function mergeOptions(base: Options, ...changes: (Options | undefined)[]): Options {
  return changes.reduce<Section>(
    (merged, change) => (change ? mergeSection(merged, change as Section) : merged),
    base as Section,
  );
}
