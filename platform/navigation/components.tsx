import { Component, memo, useEffect, useMemo, useState, type ComponentType, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { failStart } from 'platform/failedStarts';
import { holdBack } from './heldStore';
import type { Options } from './options';
import type { ComponentBinding, NavigationModule, ScreenComponent } from './types';

interface Registration {
  factory: Parameters<NavigationModule['registerComponent']>[1];
  store: ComponentBinding['store'];
  type?: ScreenComponent;
}

const registrations = new Map<string, Registration>();

export const registerComponent: NavigationModule['registerComponent'] = (name, factory, { store } = {}) => {
  registrations.set(name, { factory, store });
};

export const isRegistered = (name: string): boolean => registrations.has(name);

/** Prepares a component for drawing. Returns a promise only if it has to be loaded first. */
export function loadComponent(name: string): Promise<void> | undefined {
  const registration = registrations.get(name);
  if (!registration || registration.type) return undefined;
  const type = registration.factory();
  if (!(type instanceof Promise)) {
    registration.type = type;
    return undefined;
  }
  return type.then((loaded) => {
    registration.type ??= loaded;
  });
}

export function typeOptionsOf(name: string, id: string, passProps?: object): Options {
  const options = registrations.get(name)?.type?.options;
  if (typeof options !== 'function') return options ?? {};
  return (options as (props: object) => Options)({ ...passProps, componentId: id });
}

/** The name of the component that takes the place of a screen that can't be drawn. */
export const SCREEN_FAILURE = 'ScreenFailure';

interface EnclosureProps {
  screenKey: number;
  substitute?: ReactNode;
  children: ReactNode;
}

const enclosures = new Set<Enclosure>();

/** Pause before the first attempt to draw a failed bar or overlay again, in ms. It doubles with each failure. */
const FIRST_PAUSE = 500;

/**
 * An error boundary, so that a failing component doesn't break other screens. Without a substitute, the component is
 * drawn again after a pause, because nobody could start it again.
 */
class Enclosure extends Component<EnclosureProps, { isEmpty: boolean; hasFailed: boolean }> {
  override state = { isEmpty: false, hasFailed: false };
  private pause = FIRST_PAUSE;
  private retrying?: ReturnType<typeof setTimeout>;

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch() {
    if (this.state.isEmpty) return;
    if (this.props.substitute) {
      failStart();
    } else {
      this.retrying = setTimeout(() => this.setState({ hasFailed: false }), this.pause);
      this.pause *= 2;
    }
  }

  override componentDidMount() {
    enclosures.add(this);
  }

  override componentWillUnmount() {
    enclosures.delete(this);
    clearTimeout(this.retrying);
  }

  override render() {
    const { isEmpty, hasFailed } = this.state;
    if (isEmpty) return null;
    return hasFailed ? this.props.substitute : this.props.children;
  }
}

/** Unmounts the content of screens while their error boundaries still exist to catch errors. */
export function emptyScreens(keys: ReadonlySet<number>): void {
  for (const enclosure of enclosures) {
    if (keys.has(enclosure.props.screenKey)) enclosure.setState({ isEmpty: true });
  }
}

interface RegisteredProps {
  name: string;
  /** Key of the surrounding screen. */
  screenKey: number;
  id: string;
  passProps?: object;
  /** Whether a message takes its place if it can't be drawn. Bars and overlays leave such a component out. */
  isScreen?: boolean;
}

/** Draws a registered component. Draws nothing if there is none, as in a build without the feature. */
export const Registered = memo(function Registered({ name, screenKey, id, passProps, isScreen }: RegisteredProps) {
  const [, redraw] = useState(false);
  const loading = loadComponent(name);
  useEffect(() => {
    // screens are loaded before they are shown, but components of the bars aren't
    loading?.then(
      () => redraw(true),
      () => undefined,
    );
  }, [loading]);
  const { type, store } = registrations.get(name) ?? {};
  const heldStore = useMemo(() => store && holdBack(store, screenKey), [store, screenKey]);
  if (!type) return null;
  const Type = type as ComponentType<{ componentId: string }>;
  const content = <Type {...passProps} componentId={id} />;
  return (
    <Enclosure screenKey={screenKey} substitute={isScreen && <Registered name={SCREEN_FAILURE} screenKey={screenKey} id={id} />}>
      {heldStore ? <Provider store={heldStore}>{content}</Provider> : content}
    </Enclosure>
  );
});
