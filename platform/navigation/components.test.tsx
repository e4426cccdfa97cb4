/*
 * Checks that a component that throws while drawing does limited damage: an overlay is tried again
 * at growing intervals, and a broken window is closed while the screen around it stays.
 */
import { act, useState } from 'react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { Registered, registerComponent } from './components';

test('draws an overlay again after it has failed, less and less often', () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  let attempts = 0;
  let isBroken = true;
  // The outer function is the factory, the inner one the component, so `attempts` counts renders.
  registerComponent('Banner', () => () => {
    attempts += 1;
    if (isBroken) throw new Error('A message that can’t be drawn');
    return <Text>Tin nhắn mới</Text>;
  });
  const { container, draw } = newDrawing();
  draw(<Registered name="Banner" screenKey={1} id="banner" />);
  // Moves the clock in steps, each in its own `act`, so that a retry is drawn and sets the next
  // timer before time goes on.
  const countUntil = (time: number) => {
    attempts = 0;
    for (let passed = 0; passed < time; passed += 500) act(() => void vi.advanceTimersByTime(500));
    return attempts;
  };
  // The pauses of 500, 1000 and 2000 ms put retries at 0.5, 1.5 and 3.5 s; the next comes at 7.5
  // s. That makes three in the first period and one in the second.
  expect(countUntil(4000)).toBeGreaterThan(countUntil(4000));
  isBroken = false;
  countUntil(60_000);
  expect(container.textContent).toBe('Tin nhắn mới');
  vi.useRealTimers();
});

test('closes a window that can’t be drawn, and keeps the screen below', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const Broken = () => {
    throw new Error('A name that can’t be drawn');
  };
  function Screen() {
    const [isOpen, setOpen] = useState(true);
    return (
      <>
        <Text>{isOpen ? 'open' : 'closed'}</Text>
        <ModalWindow visible={isOpen} onRequestClose={() => setOpen(false)}>
          <Broken />
        </ModalWindow>
      </>
    );
  }
  const { container, draw } = newDrawing();
  draw(<Screen />);
  expect(container.textContent).toBe('closed');
});
