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

/** What every screen is given beside its own properties. */
export interface ScreenProps {
  componentId: string;
  onComponentDidMount?(componentId: string): void;
  onDestroy?(): void;
}

/** Operations that screens hand out as callbacks. */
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

/** The mounted screens that have been in view, in the order in which they last came there. */
const seenScreens = new Set<BaseScreen<unknown, unknown>>();

/** What lies under something that lets it be seen. */
let coveredScreen: BaseScreen<unknown, unknown> | undefined;

const screenInstanceCounts = new Map<string, number>();

/**
 * Every full screen and modal extends it and overrides what it needs. A screen lives from `onCreate` to `onDestroy` and is
 * in view from each `onResume` to the next `onPause`. Out of view it isn't drawn again, unless `ignoreOptimize` says so.
 */
export class BaseScreen<Props = object, State = object, Snapshot = unknown> extends Component<
  Props & ScreenProps,
  State,
  Snapshot
> {
  _isMounted = false;
  _appeared = false;
  /** What the tracker has called it since it first came into view. */
  _route?: Route;
  _changeAutoRotateSettingListener: Subscription | null = null;
  private navigationEvents?: Subscription;
  private backPresses?: Subscription;
  private redraw?: Subscription;

  constructor(props: Props & ScreenProps) {
    super(props);
    for (const name of CALLBACKS) Object.assign(this, { [name]: (this[name] as () => unknown).bind(this) });
  }

  /** A modal may leave the screens below it in view: they are not asked. */
  handleBackPress = (): boolean => getCurrentScreen() === this && this.onBackPress();

  override shouldComponentUpdate(nextProps: Readonly<Props & ScreenProps>, nextState: Readonly<State>): boolean {
    if (!this._appeared && !this.ignoreOptimize()) return false;
    return !shallowEqual(this.props, nextProps) || !shallowEqual(this.state, nextState);
  }

  override componentDidMount(): void {
    this._isMounted = true;
    // not before: a screen whose drawing was broken off is never unmounted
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

  /** Runs the appearance anew, also for a screen that never left the view. */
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

  /** Leaves it as it was last drawn. */
  pause(): void {
    if (!this._appeared) return;
    this._appeared = false;
    this.onPause();
    this.backPresses?.remove();
  }

  onCreate(): void {}

  onDestroy(): void {}

  /** The last mounted screen with this one's unique id has gone. */
  onDestroyCompletely(): void {}

  onResume(): void {}

  onPause(): void {}

  onDidUpdate(
    _previousProps: Readonly<Props & ScreenProps>,
    _previousState: Readonly<State>,
    _snapshot?: Snapshot,
  ): void {}

  /** None for any. */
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

  /** Whether the screen has answered the phone's back button by itself. */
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

  /** Android only: the phone's own setting, once after mounting and at every change. */
  onChangeAutoRotateSetting(_setting: AutoRotateSetting): void {}

  navigationButtonPressed(_event: { buttonId: string }): void {}

  /** Screens that show the same thing give the same id. */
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

/** The screen that came into view last, of those still there. */
export function getCurrentScreen(): BaseScreen<unknown, unknown> | undefined {
  return Array.from(seenScreens).at(-1);
}

export function currentScreenDidAppear(): void {
  getCurrentScreen()?.componentDidAppear();
}

export function currentScreenDidDisappear(): void {
  getCurrentScreen()?.componentDidDisappear();
}

/** For what isn't a screen itself and lets the current one be seen: that one pauses until it is uncovered. */
export function coverCurrentScreen(): void {
  coveredScreen = getCurrentScreen();
  coveredScreen?.pause();
}

export function uncoverCurrentScreen(): void {
  coveredScreen = undefined;
  currentScreenDidAppear();
  // the tracker may have returned to the tabs, though this is a modal above them
  const route = getCurrentScreen()?._route;
  if (route) appearRoute(route.componentId, route.componentName);
}

export interface CurrentScreenProps extends Partial<ScreenProps> {
  /** Only while the screen is the current route. */
  componentName?: string;
  [name: string]: unknown;
}

export function getCurrentScreenProps(): CurrentScreenProps {
  const props: CurrentScreenProps = { ...getCurrentScreen()?.props };
  const route = getCurrentRoute();
  return route && route.componentId === props.componentId ? { ...props, componentName: route.componentName } : props;
}
