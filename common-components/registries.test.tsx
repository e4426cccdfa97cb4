/*
 * Tests how components and other code reach operations and selectors that the application
 * registers at run time. The registries are shared module objects, so their slots are copied at
 * the start and put back after each test. The store is shared too and isn't reset, so tests
 * compare with its state at the time. The cases cover empty slots, late registration, the types of
 * an operation, selector fallbacks and refs through a connected component.
 */
import { act, createRef, type ReactNode, type Ref, useImperativeHandle } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { Provider } from 'react-redux';
import { beforeEach, expect, expectTypeOf, it, vi } from 'vitest';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import type { PostInfo } from 'zelto-app-base/model/records';
import { selectLanguage } from 'zelto-app-base/settings/selectors';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { store } from 'zelto-app-base/store/store';
import { connectReduxWithRef } from './connectReduxWithRef';
import {
  appSelectors,
  reduxContext,
  runOperation,
  setAppSelectors,
  setReduxContext,
  useAppSelector,
  useOperation,
} from './registries';

/**
 * Copied while the slots are still empty, before a test fills them.
 */
const operationSlots = { ...reduxContext };
const selectorSlots = { ...appSelectors };
const container = globalThis.document.createElement('div');
let root: Root;

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  root = createRoot(container);
  // Vitest runs the returned function after the test. Unmounting comes first, while `act` still
  // has its flag.
  return () => {
    act(() => root.unmount());
    // Writes into the existing object, since the registry functions hold on to that one.
    Object.assign(reduxContext, operationSlots);
    Object.assign(appSelectors, selectorSlots);
    vi.unstubAllGlobals();
  };
});

const draw = (element: ReactNode) => act(() => root.render(<Provider store={store}>{element}</Provider>));

it('replaces only the given slots, and always sets the store', () => {
  const openOtherChat = () => changeLanguage('en');
  setReduxContext({ changeFormValue: changeValue }, store);
  setReduxContext({ openOtherChat });
  // The second call gave no store, so `reduxStore` is null again, while `changeFormValue` from the
  // first call stays.
  expect(reduxContext).toMatchObject({ changeFormValue: changeValue, openOtherChat, openChat: null, reduxStore: null });
  setReduxContext(undefined, store);
  expect(reduxContext).toMatchObject({ changeFormValue: changeValue, reduxStore: store });
});

it('does nothing for an empty slot, and finds an operation that is registered after the component was drawn', () => {
  // Lets the test call the function from the first drawing later, without drawing again.
  let write!: (text: string) => unknown;
  function Field() {
    const changeFormValue = useOperation('changeFormValue');
    write = (text) => changeFormValue(FORM_LOGIN, 'code', text);
    return null;
  }
  const written = () => getForm(FORM_LOGIN, store.getState).code;
  draw(<Field />);
  const before = store.getState();
  write('1');
  runOperation('changeFormValue', FORM_LOGIN, 'code', '1');
  // The same state object means that neither call dispatched anything.
  expect(store.getState()).toBe(before);

  // `write` works from here on because the slot is read at the time of the call. Its `dispatch`
  // comes from the Provider, so it doesn't need `reduxStore`.
  setReduxContext({ changeFormValue: changeValue });
  act(() => void write('2'));
  expect(written()).toBe('2');
  // code outside the components needs the store too
  runOperation('changeFormValue', FORM_LOGIN, 'code', '3');
  // The slot is filled but `reduxStore` is still null, so the "3" was dropped.
  expect(written()).toBe('2');
  setReduxContext(undefined, store);
  act(() => void runOperation('changeFormValue', FORM_LOGIN, 'code', '3'));
  expect(written()).toBe('3');
});

it('has the parameters and the result of the operation', () => {
  // The type checker does the work here; the operation itself is never called.
  type GetPostInfos = ReturnType<typeof useOperation<'getPostInfos'>>;
  expectTypeOf<GetPostInfos>().toBeCallableWith(['pho']);
  expectTypeOf<Parameters<GetPostInfos>>().not.toExtend<[string, number]>();
  expectTypeOf<GetPostInfos>().returns.toEqualTypeOf<Promise<PostInfo[] | undefined> | undefined>();
});

it('uses the fallback until the application registers its selector', () => {
  const FontSize = () => <>{useAppSelector('selectFontSizeMultiplier')}</>;
  draw(<FontSize />);
  expect(container.textContent).toBe('1');
  setAppSelectors({ selectFontSizeMultiplier: () => 2 });
  // Registering a selector notifies no component, so it takes another drawing to get from 1 to 2.
  draw(<FontSize />);
  expect(container.textContent).toBe('2');
});

it('gives a ref access to a component that is connected to the store', () => {
  interface Player {
    language: string;
  }
  const PlainPlayer = ({ language, ref }: { language: string; ref?: Ref<Player> }) => {
    useImperativeHandle(ref, () => ({ language }));
    return null;
  };
  const ConnectedPlayer = connectReduxWithRef((state) => ({ language: selectLanguage(state) }))(PlainPlayer);
  const player = createRef<Player>();
  // The ref must pass through the connected wrapper to `PlainPlayer`, whose handle exposes the
  // language it got from the store.
  draw(<ConnectedPlayer ref={player} />);
  expect(player.current?.language).toBe(selectLanguage(store.getState()));
});
