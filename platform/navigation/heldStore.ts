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

/** The store behind a screen's one, for what has to follow it out of view too: a player falls silent there. */
export const wholeStore = <State>(store: Store<State>): Store<State> => (stores.get(store) as Store<State>) ?? store;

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
