import { Component } from 'react';
import { shallowEqual } from 'react-redux';
import { addChangeAutoRotateSettingListener } from 'common-components/device/nativeDevice';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import type { AutoRotateSetting } from 'native/ZeltoUtilManager';
import { nextFrame } from 'platform/layout';
import { Navigation, onBack, type ScreenOrientation } from 'platform/navigation';
import { attempt, type Subscription } from 'platform/subscription';
import { statusBar, type StatusBarStyle } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { appearRoute, getCurrentRoute, type Route } from './routeTracker';

/** The props of every screen, in addition to its own. */
export interface ScreenProps {
  componentId: string;
  onComponentDidMount?(componentId: string): void;
  onDestroy?(): void;
}

/** Methods that screens pass on as callbacks, so they are bound. */
const CALLBACKS = [
  'onCreate',
  'onDestroy',
  'onDestroyCompletely',
  'componentDidAppear',
  'componentDidDisappear',
  'onResume',
  'onPause',
  'onDidUpdate',
  'getOrientation',
  'getStatusBarStyle',
  'getStatusBarBackgroundColor',
  'isStatusBarHidden',
  'isTranslucentStatusBar',
  'onBackPress',
  'isModal',
  'ignoreOptimize',
  'isAppeared',
  'onChangeAutoRotateSetting',
  'navigationButtonPressed',
  'getUniqueScreenId',
] as const;

/** The mounted screens that have been visible, sorted by when they last became visible. */
const seenScreens = new Set<BaseScreen<unknown, unknown>>();

/** The screen under a transparent cover. */
let coveredScreen: BaseScreen<unknown, unknown> | undefined;

const screenInstanceCounts = new Map<string, number>();

/**
 * Base class of all full screens and modals; they override what they need. A screen exists from `onCreate` to
 * `onDestroy` and is visible from each `onResume` to the next `onPause`. While hidden it isn't redrawn, unless
 * `ignoreOptimize` returns true.
 */
export class BaseScreen<Props = object, State = object, Snapshot = unknown> extends Component<
  Props & ScreenProps,
  State,
  Snapshot
> {
  _isMounted = false;
  _appeared = false;
  /** The route that the tracker has stored since the screen first became visible. */
  _route?: Route;
  _changeAutoRotateSettingListener: Subscription | null = null;
  private navigationEvents?: Subscription;
  private backPresses?: Subscription;
  private redraw?: Subscription;

  constructor(props: Props & ScreenProps) {
    super(props);
    for (const name of CALLBACKS) Object.assign(this, { [name]: (this[name] as () => unknown).bind(this) });
  }

  /** Ignores the press if another screen is in front, because screens below a modal may stay visible. */
  handleBackPress = (): boolean => getCurrentScreen() === this && this.onBackPress();

  override shouldComponentUpdate(nextProps: Readonly<Props & ScreenProps>, nextState: Readonly<State>): boolean {
    if (!this._appeared && !this.ignoreOptimize()) return false;
    return !shallowEqual(this.props, nextProps) || !shallowEqual(this.state, nextState);
  }

  override componentDidMount(): void {
    this._isMounted = true;
    // not earlier, because React never unmounts a component whose first rendering was interrupted
    this.navigationEvents = Navigation.bind(this, this.props.componentId);
    const id = this.getUniqueScreenId();
    if (id) screenInstanceCounts.set(id, (screenInstanceCounts.get(id) ?? 0) + 1);
    this._changeAutoRotateSettingListener = addChangeAutoRotateSettingListener(this.onChangeAutoRotateSetting);
    this.props.onComponentDidMount?.(this.props.componentId);
    this.onCreate();
  }

  override componentWillUnmount(): void {
    this.redraw?.remove();
    this.backPresses?.remove();
    this.navigationEvents?.remove();
    this._changeAutoRotateSettingListener?.remove();
    this._changeAutoRotateSettingListener = null;
    this._isMounted = false;
    seenScreens.delete(this);
    attempt(() => this.props.onDestroy?.());
    attempt(() => this.onDestroy());
    attempt(() => this.leaveInstances());
  }

  override componentDidUpdate(
    previousProps: Readonly<Props & ScreenProps>,
    previousState: Readonly<State>,
    snapshot?: Snapshot,
  ): void {
    this.onDidUpdate(previousProps, previousState, snapshot);
  }

  /** Runs `onResume` again, even if the screen never became hidden. */
  componentForceDidAppear(): void {
    this._appeared = false;
    this.componentDidAppear();
  }

  componentDidAppear(): void {
    if (this === coveredScreen) return;
    seenScreens.delete(this);
    seenScreens.add(this);
    const route = getCurrentRoute();
    if (route?.componentId === this.props.componentId) this._route = route;
    if (this._appeared) return;
    this._appeared = true;
    this.applyStatusBar();
    this.onResume();
    this.drawNextFrame();
    this.backPresses = onBack(this.handleBackPress);
  }

  componentDidDisappear(): void {
    if (!this._appeared) return;
    this.pause();
    this.drawNextFrame();
  }

  /** Pauses the screen. It keeps its last drawing. */
  pause(): void {
    if (!this._appeared) return;
    this._appeared = false;
    this.onPause();
    this.backPresses?.remove();
  }

  onCreate(): void {}

  onDestroy(): void {}

  /** Called after the last screen with the same unique id was unmounted. */
  onDestroyCompletely(): void {}

  onResume(): void {}

  onPause(): void {}

  onDidUpdate(_previousProps: Readonly<Props & ScreenProps>, _previousState: Readonly<State>, _snapshot?: Snapshot): void {}

  /** Undefined allows any orientation. */
  getOrientation(): ScreenOrientation | undefined {
    return DeviceInfo.isTablet ? undefined : 'portrait';
  }

  getStatusBarStyle(): StatusBarStyle {
    return DeviceInfo.isIos ? 'dark-content' : 'light-content';
  }

  getStatusBarBackgroundColor(): string {
    return PRIMARY_DARK;
  }

  isStatusBarHidden(): boolean {
    return false;
  }

  isTranslucentStatusBar(): boolean {
    return false;
  }

  /** Returns true if the screen has handled the back button itself. */
  onBackPress(): boolean {
    return false;
  }

  isModal(): boolean {
    return false;
  }

  ignoreOptimize(): boolean {
    return false;
  }

  isAppeared(): boolean {
    return this._appeared;
  }

  /** Only on Android: called with the phone's rotation setting after mounting and at every change. */
  onChangeAutoRotateSetting(_setting: AutoRotateSetting): void {}

  navigationButtonPressed(_event: { buttonId: string }): void {}

  /** Screens with the same content return the same id. */
  getUniqueScreenId(): string | null | undefined {
    return undefined;
  }

  private applyStatusBar(): void {
    const isHidden = this.isStatusBarHidden();
    statusBar.setHidden(isHidden, 'fade');
    if (isHidden) return;
    statusBar.setStyle(this.getStatusBarStyle(), true);
    if (!DeviceInfo.isAndroid) return;
    statusBar.setBackgroundColor(this.getStatusBarBackgroundColor());
    statusBar.setTranslucent(this.isTranslucentStatusBar());
  }

  private drawNextFrame(): void {
    this.redraw?.remove();
    this.redraw = nextFrame(() => this.forceUpdate());
  }

  private leaveInstances(): void {
    const id = this.getUniqueScreenId();
    const count = id ? screenInstanceCounts.get(id) : undefined;
    if (!id || !count) return;
    if (count > 1) {
      screenInstanceCounts.set(id, count - 1);
    } else {
      screenInstanceCounts.delete(id);
      this.onDestroyCompletely();
    }
  }
}

/** The mounted screen that became visible last. */
export function getCurrentScreen(): BaseScreen<unknown, unknown> | undefined {
  return Array.from(seenScreens).at(-1);
}

export function currentScreenDidAppear(): void {
  getCurrentScreen()?.componentDidAppear();
}

export function currentScreenDidDisappear(): void {
  getCurrentScreen()?.componentDidDisappear();
}

/** Called by transparent covers that aren't screens themselves. The current screen pauses until it is uncovered. */
export function coverCurrentScreen(): void {
  coveredScreen = getCurrentScreen();
  coveredScreen?.pause();
}

export function uncoverCurrentScreen(): void {
  coveredScreen = undefined;
  currentScreenDidAppear();
  // the tracker may have gone back to the tabs although this screen is a modal above them
  const route = getCurrentScreen()?._route;
  if (route) appearRoute(route.componentId, route.componentName);
}

interface CurrentScreenProps extends Partial<ScreenProps> {
  /** Set only while the screen is the current route. */
  componentName?: string;
  [name: string]: unknown;
}

export function getCurrentScreenProps(): CurrentScreenProps {
  const props: CurrentScreenProps = { ...getCurrentScreen()?.props };
  const route = getCurrentRoute();
  return route && route.componentId === props.componentId ? { ...props, componentName: route.componentName } : props;
}
