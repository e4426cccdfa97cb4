import { useSyncExternalStore } from 'react';
import { useStore } from 'react-redux';
import type { Store } from 'redux';
import { Listeners } from 'platform/subscription';
import { isDrawnAlways } from './events';
import { screensInView, type Model } from './model';
import { getModel, onModel } from './store';

const isInView = (model: Model, screenKey: number) => screensInView(model).some((screen) => screen.key === screenKey);

const comingUp = new Listeners<[Model]>();

/** Has screens that are about to come into view, as `next` has them, drawn as they should be by then. */
export const catchUp = (next: Model): void => comingUp.emit(next);

onModel(() => catchUp(getModel()));

/** The stores, by what their screens see of them. */
const stores = new WeakMap<object, Store>();

/** As `useSelector`, out of view too: what plays on a screen has to learn that another one covers it. */
export function useSelectorAlways<State, Value>(select: (state: State) => Value): Value {
  const store = useStore<State>();
  const { subscribe, getState } = (stores.get(store) as Store<State> | undefined) ?? store;
  return useSyncExternalStore(subscribe, () => select(getState()));
}

/**
 * The store as one screen's components see it. While the screen is out of view they aren't told of changes, and so aren't
 * drawn for them; as it comes back they learn at once that there were some.
 */
export function holdBack(store: Store, screenKey: number): Store {
  const subscribe: Store['subscribe'] = (listener) => {
    let isBehind = false;
    const unsubscribe = store.subscribe(() => {
      isBehind = !isInView(getModel(), screenKey) && !isDrawnAlways(screenKey);
      if (!isBehind) listener();
    });
    const coming = comingUp.add((next) => {
      if (!isBehind || !isInView(next, screenKey)) return;
      isBehind = false;
      listener();
    });
    return () => {
      unsubscribe();
      coming.remove();
    };
  };
  const held = { ...store, subscribe };
  stores.set(held, store);
  return held;
}
