/*
 * Builds a Redux store whose reducer is reduceState wrapped by keepOwnChanges, and creates the
 * shared instance as soon as the module is first imported.
 */
import { applyMiddleware, legacy_createStore, type Reducer, type StoreEnhancer } from 'redux';
import { thunk } from 'redux-thunk';
import { keepOwnChanges } from './ownChanges';
import { reduceState } from './reducer';
import type { AppStore, Dispatch, RootState } from './types';

/**
 * The cast gives dispatch the overloads of Dispatch, so that dispatching an operation is typed as
 * returning that operation's own result.
 */
const runOperations = applyMiddleware(thunk) as StoreEnhancer<{ dispatch: Dispatch }>;

export const createStore = (): AppStore => legacy_createStore(keepOwnChanges(reduceState) as Reducer<RootState>, runOperations);

export const store = createStore();
