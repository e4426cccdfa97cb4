import { useSyncExternalStore } from 'react';
import { useStore } from 'react-redux';
import type { Store } from 'redux';
import { Listeners } from 'platform/subscription';
import { isDrawnAlways } from './events';
import { screensInView, type Model } from './model';
import { getModel, onModel } from './store';

const isInView = (model: Model, screenKey: number) => screensInView(model).some((screen) => screen.key === screenKey);

const nextModelListeners = new Listeners<[Model]>();

/** Updates screens that become visible in `next` before they are shown. */
export const updateNextScreens = (next: Model): void => nextModelListeners.emit(next);

onModel(() => updateNextScreens(getModel()));

/** The original stores, by the version that a screen uses. */
const stores = new WeakMap<object, Store>();

/** Like `useSelector`, but also updates on covered screens. For example, a video has to know that it is covered. */
export function useSelectorAlways<State, Value>(select: (state: State) => Value): Value {
  const store = useStore<State>();
  const { subscribe, getState } = (stores.get(store) as Store<State> | undefined) ?? store;
  return useSyncExternalStore(subscribe, () => select(getState()));
}

/**
 * The store for the components of one screen. While the screen isn't visible, they get no updates and aren't redrawn.
 * When it becomes visible again, they update immediately.
 */
export function holdBack(store: Store, screenKey: number): Store {
  const subscribe: Store['subscribe'] = (listener) => {
    let isBehind = false;
    const unsubscribe = store.subscribe(() => {
      isBehind = !isInView(getModel(), screenKey) && !isDrawnAlways(screenKey);
      if (!isBehind) listener();
    });
    const nextListener = nextModelListeners.add((next) => {
      if (!isBehind || !isInView(next, screenKey)) return;
      isBehind = false;
      listener();
    });
    return () => {
      unsubscribe();
      nextListener.remove();
    };
  };
  const held = { ...store, subscribe };
  stores.set(held, store);
  return held;
}
