import { act, createRef, type ReactNode, type Ref, useImperativeHandle } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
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

const operationSlots = { ...reduxContext };
const selectorSlots = { ...appSelectors };
const container = globalThis.document.createElement('div');
let root: Root;

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  root = createRoot(container);
  return () => {
    act(() => root.unmount());
    Object.assign(reduxContext, operationSlots);
    Object.assign(appSelectors, selectorSlots);
    vi.unstubAllGlobals();
  };
});

const draw = (element: ReactNode) => act(() => root.render(<Provider store={store}>{element}</Provider>));

it('replaces the slots that a record names, leaves the others, and always sets the store', () => {
  const openChat = () => changeLanguage('vi');
  const unblockUsers = () => changeLanguage('en');
  setReduxContext({ openChat }, store);
  setReduxContext({ unblockUsers });
  expect(reduxContext).toMatchObject({ openChat, unblockUsers, openUserPage: null, reduxStore: null });
  setReduxContext(undefined, store);
  expect(reduxContext).toMatchObject({ openChat, reduxStore: store });
});

it('does nothing for an empty slot, and finds an operation that was offered after the component was drawn', () => {
  let openChat: ReturnType<typeof useOperation> = () => undefined;
  function ChatButton() {
    openChat = useOperation('openChat');
    return null;
  }
  draw(<ChatButton />);
  const before = store.getState();
  openChat('vi');
  runOperation('openChat', 'vi');
  expect(store.getState()).toBe(before);

  setReduxContext({ openChat: (language: string) => changeLanguage(language) });
  act(() => void openChat('vi'));
  expect(selectLanguage(store.getState())).toBe('vi');
  // Code outside the components needs the store as well.
  runOperation('openChat', 'km');
  expect(selectLanguage(store.getState())).toBe('vi');
  setReduxContext(undefined, store);
  act(() => void runOperation('openChat', 'km'));
  expect(selectLanguage(store.getState())).toBe('km');
});

it('draws with the fallback until the application offers its selector', () => {
  const FontSize = () => <>{useAppSelector('selectFontSizeMultiplier')}</>;
  draw(<FontSize />);
  expect(container.textContent).toBe('1');
  setAppSelectors({ selectFontSizeMultiplier: () => 2 });
  draw(<FontSize />);
  expect(container.textContent).toBe('2');
});

it('lets a caller reach the operations of a component that is connected to the store', () => {
  interface Player {
    language: string;
  }
  const PlainPlayer = ({ language, ref }: { language: string; ref?: Ref<Player> }) => {
    useImperativeHandle(ref, () => ({ language }));
    return null;
  };
  const ConnectedPlayer = connectReduxWithRef((state) => ({ language: selectLanguage(state) }))(PlainPlayer);
  const player = createRef<Player>();
  draw(<ConnectedPlayer ref={player} />);
  expect(player.current?.language).toBe(selectLanguage(store.getState()));
});
