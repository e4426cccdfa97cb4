/*
 * Holds the one navigation model outside React, where plain functions can replace it and
 * components subscribe to it.
 */
import { useSyncExternalStore } from 'react';
import { Listeners } from 'platform/subscription';
import { EMPTY, type Model } from './model';

let model = EMPTY;
const listeners = new Listeners<[]>();
export const onModel = (listener: () => void) => listeners.add(listener);

export const getModel = (): Model => model;

export function setModel(next: Model): void {
  // Compares by identity, so a model mutated in place would notify nobody.
  if (next === model) return;
  model = next;
  listeners.emit();
}

export function useModel(): Model {
  return useSyncExternalStore(onModel, getModel);
}
