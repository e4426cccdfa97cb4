/*
 * Sets up a small app on the navigation module and publishes it as a global object, so that it can
 * be driven from outside and its events compared. Component classes, global listeners and settled
 * promises write to one shared log, which shows the order in which they happen. Components and
 * listeners are registered first and `start` comes last; the launch listener then shows five tabs.
 * A driver calls `reset` for a known state, acts through `Navigation`, and reads the entries with
 * `takeLog`.
 */
import { Component, useEffect, type CSSProperties } from 'react';
import { Text, TextInput, View } from 'react-native';
import type { ImageSource } from 'platform/icons';
import { Navigation, onBack, start, type ComponentLayout, type Options } from './index';
import './withoutTouch';

interface ScreenProps {
  componentId: string;
  title?: string;
  autoFocus?: boolean;
}

/** All events in order, including settled promises. */
const log: string[] = [];
/**
 * Counts renders of all `Screen` instances together, `Topic` included. `reset` leaves it alone, so
 * compare a value from before an action with one from after it.
 */
let redraws = 0;

class Screen extends Component<ScreenProps> {
  constructor(props: ScreenProps) {
    super(props);
    // React itself never calls `componentDidAppear`, `componentDidDisappear` or
    // `navigationButtonPressed`, so the instance is handed to the navigation module under its id.
    Navigation.bind(this, props.componentId);
  }

  componentDidAppear() {
    log.push(`resume ${this.name}`);
  }

  componentDidDisappear() {
    log.push(`pause ${this.name}`);
  }

  navigationButtonPressed({ buttonId }: { buttonId: string }) {
    log.push(`button ${buttonId} on ${this.name}`);
  }

  override componentWillUnmount() {
    log.push(`unmount ${this.name}`);
  }

  /**
   * The tabs pass no title, so their entries carry the id, as in "resume TAB_0", while a screen
   * made by `screen` logs its title.
   */
  private get name() {
    return this.props.title ?? this.props.componentId;
  }

  override render() {
    redraws += 1;
    return (
      <View style={{ flex: 1, padding: 16, gap: 12 }}>
        <Text style={{ fontSize: 20 }}>{this.name}</Text>
        {[
          'Hôm nay trời đẹp quá, cả nhà đi cà phê không?',
          'Ảnh chuyến đi Đà Lạt cuối tuần rồi',
          'Ai có công thức bún bò Huế chuẩn vị không ạ?',
        ].map((text) => (
          <View key={text} style={{ backgroundColor: 'white', borderRadius: 8, padding: 16, gap: 8 }}>
            <Text style={{ fontWeight: '600' }}>Nguyễn Thị Minh Khai</Text>
            <Text>{text}</Text>
            <View style={{ height: 96, borderRadius: 6, backgroundColor: '#D5F3EE' }} />
          </View>
        ))}
        <TextInput
          placeholder="Viết bình luận"
          autoFocus={this.props.autoFocus}
          style={{ backgroundColor: 'white', padding: 12, borderRadius: 20 }}
        />
      </View>
    );
  }
}

class Topic extends Screen {
  static options = ({ title }: ScreenProps): Options => ({ topBar: { title: { text: `Chủ đề ${title}` }, rightButtons: [] } });
}

function Balloon({ componentId }: ScreenProps) {
  const style: CSSProperties = { position: 'absolute', right: 16, bottom: 96, width: 96, height: 96, borderRadius: 48 };
  return (
    <div style={{ ...style, background: '#00A08A' }} onClick={() => log.push(`touch ${componentId}`)}>
      <Text style={{ color: 'white', textAlign: 'center', lineHeight: 96 }}>Trực tiếp</Text>
    </div>
  );
}

/**
 * Throws twice on the way out, from a class method here and from the effect cleanup of its child,
 * because React reaches the two by different paths.
 */
class Fragile extends Component {
  override componentWillUnmount() {
    throw new Error('No such room.');
  }

  override render() {
    return <FragileEffect />;
  }
}

function FragileEffect() {
  // With the empty dependency list the cleanup doesn't run on redraws, so the error comes only
  // when the component goes away.
  useEffect(
    () => () => {
      throw new Error('No such timer.');
    },
    [],
  );
  return <Text>Fragile</Text>;
}

function Title({ text }: { text: string }) {
  return (
    <Text role="heading" aria-level={1} numberOfLines={1} style={{ fontSize: 22, fontWeight: '500' }}>
      {text}
    </Text>
  );
}

function glyph(path: string): ImageSource {
  // The path is placed between double quotes, so it must not contain any. Encoding the whole
  // markup keeps characters such as "<" and "#" from breaking the data URI.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path d="${path}"/></svg>`;
  return { uri: `data:image/svg+xml,${encodeURIComponent(svg)}`, width: 25, height: 25 };
}

/**
 * Paired with `TITLES` by index, so both lists need the same length and order.
 */
const ICONS = [
  'M3 11 12 3l9 8v10h-6v-6H9v6H3z',
  'M3 4h18v13H9l-6 5z',
  'M4 4h7v7H4zM13 4h7v7h-7zM4 13h7v7H4zM13 13h7v7h-7z',
  'M12 2a6 6 0 0 0-6 6v6l-3 4h18l-3-4V8a6 6 0 0 0-6-6zM9 20a3 3 0 0 0 6 0z',
  'M3 5h18v3H3zM3 11h18v3H3zM3 17h18v3H3z',
];
const SEARCH = 'M10 2a8 8 0 1 0 4.9 14.3l5.4 5.4 1.4-1.4-5.4-5.4A8 8 0 0 0 10 2zm0 2a6 6 0 1 1 0 12 6 6 0 0 1 0-12z';

const TITLES = ['Trang chủ', 'Tin nhắn', 'Phòng chat', 'Thông báo', 'Chức năng'];

const pageOptions: Options = {
  layout: { backgroundColor: '#f2f2f2', orientation: ['portrait'] },
  topBar: { visible: true, background: { color: '#FAFAFA' }, rightButtonColor: '#1f1f1f', backButton: { color: '#1f1f1f' } },
  statusBar: { visible: true, backgroundColor: '#007E6D', style: 'light' },
  bottomTabs: { visible: true, titleDisplayMode: 'alwaysHide', backgroundColor: '#FAFAFA' },
  modalPresentationStyle: 'fullScreen',
};

/**
 * Index 1, for example, gives the id "TAB_1", the second title and icon, and the only badge.
 * `titled` is defined further down, so this may only be called after that line has run.
 */
const tab = (index: number) => ({
  stack: [{ name: 'Screen', id: `TAB_${index}`, options: { topBar: { title: titled(TITLES[index]!) } } }],
  options: {
    bottomTab: {
      icon: glyph(ICONS[index]!),
      iconInsets: { top: 3, bottom: -3 },
      badge: index === 1 ? '9+' : undefined,
      badgeColor: '#ff2851',
      iconColor: 'rgba(0, 0, 0, 0.38)',
      selectedIconColor: '#00A08A',
    },
  },
});

const titled = (text: string) => ({ component: { name: 'Title', passProps: { text } } });

Navigation.registerComponent('Screen', () => Screen);
// The provider returns a promise here, whereas "Screen" is returned directly, so both ways of
// registering are in use.
Navigation.registerComponent('Topic', async () => Topic);
let load = () => {};
/**
 * The executor runs at once, so `load` is already the resolver when `phone` copies it below.
 * "Late" stays pending until someone calls it.
 */
const arrival = new Promise<void>((resolve) => (load = resolve));
Navigation.registerComponent('Late', () => arrival.then(() => Screen));
Navigation.registerComponent('Balloon', () => Balloon);
Navigation.registerComponent('Fragile', () => Fragile);
Navigation.registerComponent('Title', async () => Title);

Navigation.onAppeared(({ componentId }) => log.push(`appeared ${componentId}`));
Navigation.onDisappeared(({ componentId }) => log.push(`disappeared ${componentId}`));
Navigation.onButtonPressed(({ buttonId, componentId }) => log.push(`pressed ${buttonId} on ${componentId}`));
Navigation.onTabPressed((event) => log.push(`tab ${event.unselectedTabIndex} to ${event.selectedTabIndex}`));

const showHome = () => Navigation.setRoot({ id: 'TABS', options: pageOptions, bottomTabs: TITLES.map((_, index) => tab(index)) });

Navigation.onLaunched(() => {
  log.push('launched');
  // Set before the root is created, so that the defaults are already in place for the first
  // screens.
  Navigation.setDefaultOptions(pageOptions);
  void showHome().then(() => log.push('home shown'));
});

/**
 * `options` is spread last and only one level deep: passing a `topBar` replaces the whole bar,
 * including the title and the search button.
 */
const screen = (id: string, title = id, options: Options = {}): ComponentLayout => ({
  name: 'Screen',
  id,
  passProps: { title },
  options: { topBar: { title: titled(title), rightButtons: [{ id: 'search', icon: glyph(SEARCH) }] }, ...options },
});

/** Logs when a promise settles, and whether it failed. */
function note(label: string, promise: Promise<unknown>) {
  // Both outcomes are handled, so the returned promise fulfils even if the operation failed; the
  // log tells which it was.
  return promise.then(
    () => log.push(`${label} done`),
    () => log.push(`${label} failed`),
  );
}

/** Returns to the first tab without anything above it, after the other tabs have been drawn too. */
async function reset() {
  // The root counts as shown before the other tabs are open. Each drawn `Screen` has one text
  // field, so five inputs mean that all tabs are there. The log is then emptied in place, since
  // `phone.log` is the same array.
  await showHome();
  while (document.querySelectorAll('input').length < TITLES.length) await new Promise(requestAnimationFrame);
  log.length = 0;
}

const phone = {
  Navigation,
  onBack,
  screen,
  note,
  reset,
  log,
  // A function, because copying the number would leave it at its value from when the module
  // loaded.
  redraws: () => redraws,
  /** Finishes loading the component "Late". */
  load,
  /** Everything since the last call. */
  takeLog: () => log.splice(0),
};

declare global {
  var navigationFixture: typeof phone;
}

globalThis.navigationFixture = phone;

// Comes last, so that all components and listeners are registered before the app starts.
start(document.getElementById('root')!);
