import { Component, memo, useEffect, useState, type ComponentType, type ReactNode } from 'react';
import { Provider } from 'react-redux';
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

/** Makes the component ready to be drawn. Gives a promise only when it has to be loaded first. */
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

/** Keeps a component that fails to draw from taking every other screen down with it. */
class Enclosure extends Component<{ children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}

interface RegisteredProps {
  name: string;
  id: string;
  passProps?: object;
}

/** A registered component by its name; nothing when there is none, as in a build without the feature. */
export const Registered = memo(function Registered({ name, id, passProps }: RegisteredProps) {
  const [, redraw] = useState(false);
  const loading = loadComponent(name);
  useEffect(() => {
    // screens are loaded before they are shown, components of the bars are not
    loading?.then(
      () => redraw(true),
      () => undefined,
    );
  }, [loading]);
  const { type, store } = registrations.get(name) ?? {};
  if (!type) return null;
  const Type = type as ComponentType<{ componentId: string }>;
  const content = <Type {...passProps} componentId={id} />;
  return <Enclosure>{store ? <Provider store={store}>{content}</Provider> : content}</Enclosure>;
});
