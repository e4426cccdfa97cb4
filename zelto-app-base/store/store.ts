import { applyMiddleware, legacy_createStore as createStore, type StoreEnhancer } from 'redux';
import { thunk } from 'redux-thunk';
import { reduceState } from './reducer';
import type { AppStore, Dispatch } from './types';

const runOperations = applyMiddleware(thunk) as StoreEnhancer<{ dispatch: Dispatch }>;

export const store: AppStore = createStore(reduceState, runOperations);
