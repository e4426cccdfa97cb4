/*
 * Renders a mark into a detached element, first as it is by default and then as touchable, and
 * clicks it each time.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { TalkIcon } from './TalkIcon';

test('a mark reacts to presses only if it is touchable', () => {
  // React expects this flag where act is used, and warns without it.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const container = globalThis.document.createElement('div');
  const root = createRoot(container);
  const onPress = vi.fn();
  const press = (touchable?: boolean) => {
    act(() => root.render(<TalkIcon touchable={touchable} data="comment" onPress={onPress} testID="mark" />));
    act(() => container.querySelector<HTMLElement>('[data-testid=mark]')!.click());
  };
  press();
  expect(onPress).not.toHaveBeenCalled();
  press(true);
  // Exactly one call, carrying the data: the click before touchable was set left none.
  expect(onPress.mock.calls).toEqual([['comment']]);
  act(() => root.unmount());
});
