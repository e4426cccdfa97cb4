/*
 * Runs the app's navigation, listeners and store with one simple screen class, registered under
 * the name of each tab, modal and pushed screen used here. Each screen shows a greeting from the
 * store and a button for every way to open or close screens. Screens record their pauses, resumes
 * and redraws in shared variables, which the tests reach through one global object. Components and
 * listeners are registered before the navigation starts, and the icons are loaded before the first
 * root is built.
 */
import { flushSync } from 'react-dom';
import { Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Navigation, start, type Options } from 'platform/navigation';
import { TouchableOpacity } from 'platform/touch';
import { changeValue } from 'zelto-app-base/forms/state';
import {
  COMMENT_EDITOR_PAGE,
  CONTACT_PICKER_MODAL,
  CONVERSATION_PAGE,
  FEED_DETAIL_PAGE,
  HOME_PAGE,
  LOG_PAGE,
  MORE_PAGE,
  NOTIFICATION_PAGE,
  REMINDER_PAGE,
  ROOM_LIST_PAGE,
  STATUS_EDITOR_PAGE,
  TEXT_INPUT_MODAL,
  USER_PAGE,
} from 'zelto-app-base/model/screenNames';
import { installListeners } from 'zelto-app-base/shell/listeners';
import { createHomeRoot } from 'zelto-app-base/shell/roots';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';
import { BaseScreen, getCurrentScreen, type ScreenProps } from './BaseScreen';
import { loadZeltoIcons, zeltoIconMap } from './iconMap';
import { IconTitle } from './IconTitle';
import { changeTab } from './operations';
import {
  createSearchZeltoButton,
  createVideoListButton,
  DEFAULT_PAGE_OPTIONS,
  PLAIN_MODAL_OPTIONS,
  TRANSPARENT_MODAL_OPTIONS,
  VISIBLE_TOP_BAR,
} from './options';
import * as presentation from './presentation';
import { getCurrentComponentId } from './routeTracker';
import { TextTitle } from './TextTitle';

const { dismissModal, pop, pushScreen, showModalInStack, showModalScreen } = presentation;

/**
 * Decides how the close button works: these are dismissed as modals, other screens are popped. A
 * modal opened below must be listed here.
 */
const MODALS: string[] = [
  COMMENT_EDITOR_PAGE,
  CONTACT_PICKER_MODAL,
  LOG_PAGE,
  REMINDER_PAGE,
  STATUS_EDITOR_PAGE,
  TEXT_INPUT_MODAL,
];

/** What can be opened from every screen: pushed screens, a full-screen modal and transparent modals. */
const OPENERS = {
  // The fixed id is why tests and log lines say `post` and not the component's name.
  post: () => store.dispatch(pushScreen({ componentName: FEED_DETAIL_PAGE, componentId: 'post' })),
  // Passes the id of the screen whose button was tapped as the parent; the other openers ignore
  // that argument.
  user: (id: string) => store.dispatch(pushScreen({ parentComponentId: id, componentName: USER_PAGE, componentId: USER_PAGE })),
  editor: () => store.dispatch(showModalInStack(STATUS_EDITOR_PAGE, STATUS_EDITOR_PAGE)),
  log: () => store.dispatch(showModalScreen(LOG_PAGE, LOG_PAGE, undefined, PLAIN_MODAL_OPTIONS)),
  contacts: () => store.dispatch(showModalScreen(CONTACT_PICKER_MODAL, CONTACT_PICKER_MODAL)),
  comment: () => store.dispatch(showModalScreen(COMMENT_EDITOR_PAGE, COMMENT_EDITOR_PAGE, undefined, TRANSPARENT_MODAL_OPTIONS)),
  text: () => store.dispatch(showModalScreen(TEXT_INPUT_MODAL, TEXT_INPUT_MODAL, undefined, TRANSPARENT_MODAL_OPTIONS)),
};

/**
 * The tests empty this same array in place, so it must not be replaced.
 */
const log: string[] = [];
/**
 * Filled in `onCreate` and emptied in `onDestroy`, so hidden screens are included.
 */
const mounted = new Set<Page>();

/** How often each screen was redrawn. */
const draws = new Map<string, number>();

function Greeting({ componentId }: ScreenProps) {
  // Undefined until the first call of `greet`; `String` below turns that into visible text.
  const greeting = useSelector((state: RootState) => state.formState.forms.greeting?.text);
  draws.set(componentId, (draws.get(componentId) ?? 0) + 1);
  return <Text testID={`${componentId} greeting`}>{String(greeting)}</Text>;
}

/** Returns how often each screen was redrawn for the new texts. */
async function greet(...texts: string[]): Promise<Record<string, number>> {
  // wait, because screens are redrawn once more after they appear or disappear
  for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
  // Cleared after the wait, so that those late redraws aren't counted.
  draws.clear();
  // `flushSync` makes React draw each text before the next is dispatched. Otherwise two texts
  // could be drawn together and count as one.
  for (const text of texts) flushSync(() => store.dispatch(changeValue('greeting', 'text', text)));
  return Object.fromEntries(draws);
}

class Page extends BaseScreen {
  /**
   * The home page gets the icon title, and every other screen its own id as text.
   */
  static options = ({ componentId }: ScreenProps): Options => {
    const component = componentId === HOME_PAGE ? { name: 'IconTitle' } : { name: 'TextTitle', passProps: { text: componentId } };
    const rightButtons = [createVideoListButton(), createSearchZeltoButton()];
    return { topBar: { ...VISIBLE_TOP_BAR, title: { component }, rightButtons } };
  };

  override onCreate() {
    mounted.add(this);
  }

  override onDestroy() {
    mounted.delete(this);
  }

  /**
   * The user page is the one screen redrawn while hidden, for comparison with the others.
   */
  override ignoreOptimize() {
    return this.props.componentId === USER_PAGE;
  }

  override onResume() {
    log.push(`resume ${this.props.componentId}`);
  }

  override onPause() {
    log.push(`pause ${this.props.componentId}`);
  }

  override render() {
    const { componentId } = this.props;
    // Without arguments, although the buttons pass the id to every action; it uses the id of this
    // rendering.
    const close = () => (MODALS.includes(componentId) ? dismissModal(componentId) : pop(componentId));
    return (
      <View testID={componentId} style={{ flex: 1, padding: 24, gap: 8 }}>
        <Greeting componentId={componentId} />
        {Object.entries({ close, ...OPENERS }).map(([name, act]) => (
          <TouchableOpacity key={name} testID={`${componentId} ${name}`} onPress={() => act(componentId)}>
            <Text style={{ backgroundColor: 'white', borderRadius: 8, padding: 16 }}>{name}</Text>
          </TouchableOpacity>
        ))}
      </View>
    );
  }
}

const TABS = [HOME_PAGE, CONVERSATION_PAGE, ROOM_LIST_PAGE, NOTIFICATION_PAGE, MORE_PAGE];
// All names share one class, so only `componentId` tells the screens apart.
for (const name of [...TABS, ...MODALS, FEED_DETAIL_PAGE, USER_PAGE]) {
  Navigation.registerComponent(name, () => Page, { store });
}
Navigation.registerComponent('IconTitle', () => IconTitle);
Navigation.registerComponent('TextTitle', () => TextTitle);
installListeners();

Navigation.onLaunched(async () => {
  // Comes first because the icon map is empty until then.
  await loadZeltoIcons();
  Navigation.setDefaultOptions(DEFAULT_PAGE_OPTIONS);
  await Navigation.setRoot(createHomeRoot());
});

/**
 * Returns which screen is in front according to each part of the navigation, and which screens consider themselves
 * visible.
 */
async function look() {
  // navigation commands run one after another, so this waits for all earlier ones
  await Navigation.dismissOverlay('').catch(() => undefined);
  // Cuts the test id at the first space, so the button `post close` belongs to the screen `post`.
  const idOf = (element?: Element | null) => element?.getAttribute('data-testid')?.split(' ')[0];
  // Selects test ids without a space, which leaves the screens and skips their buttons and
  // greetings.
  const screens = Array.from(document.querySelectorAll('[data-testid]:not([data-testid*=" "])'));
  const pages = Array.from(mounted);
  // `front` is what a touch in the middle of the window would hit, while `route`, `screen` and
  // `scene` come from the tracker, the screens and the store. `inView` relies on the browser's
  // visibility check, `resumed` on the screens' own state.
  return {
    front: idOf(document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest('[data-testid]')),
    route: getCurrentComponentId(),
    screen: getCurrentScreen()?.props.componentId,
    scene: store.getState().navigationState.currentComponentId,
    inView: screens.filter((screen) => screen.checkVisibility({ visibilityProperty: true })).map(idOf),
    resumed: pages.filter((page) => page.isAppeared()).map((page) => page.props.componentId),
  };
}

const { dispatch } = store;
const fixture = { ...presentation, changeTab, createHomeRoot, dispatch, greet, log, look, Navigation, zeltoIconMap };

declare global {
  /** Functions for the tests beside this file. */
  var screensFixture: typeof fixture;
}

// Set before `start`, so the functions exist by the time the first tab is shown.
globalThis.screensFixture = fixture;

start(document.getElementById('root')!);
