/*
 * Tests the video controls through their accessibility labels, as a user would find them, with a
 * clock that moves only when a test advances it. Each callback writes its name into a list, so a
 * test checks both which callbacks ran and in what order. The callbacks don't change the props; a
 * test has to redraw with new ones itself.
 */
import { act, createRef } from 'react';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { VideoControls, type VideoControlsHandle, type VideoControlsProps } from './VideoControls';

beforeEach(() => {
  // Vitest runs the returned function after each test, so the real timers come back even if the
  // test fails.
  vi.useFakeTimers({ now: 1_000_000 });
  return () => vi.useRealTimers();
});
const pass = (time: number) => act(() => vi.advanceTimersByTime(time));

/** Draws the controls. Every callback records its name. */
function drawControls(props: VideoControlsProps) {
  const done: string[] = [];
  const callbacks = [
    'onPlay',
    'onResume',
    'onPause',
    'onMute',
    'onUnmute',
    'onFinishTutorialControls',
    'onFinishTutorialFreeData',
  ].map((name) => [name, () => done.push(name)]);
  const { container, draw } = newDrawing();
  const controls = createRef<VideoControlsHandle>();
  // Changes are laid over the first props, not over those of the previous redraw. The callbacks
  // come last, so props can't replace them.
  const redraw = (changed: VideoControlsProps = {}) =>
    draw(<VideoControls ref={controls} {...props} {...changed} {...Object.fromEntries(callbacks)} />);
  redraw();
  const names = () => Array.from(container.querySelectorAll('[aria-label]'), (element) => element.getAttribute('aria-label'));
  // Throws if there is no such element, which fails the test.
  const press = (name: string) => act(() => container.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click());
  return { container, controls, done, names, press, redraw };
}

const running = { stopped: false, paused: false, duration: 60_000, progress: 12_000 };

// In these cases a position above 0 turns play into resume, and the slider needs both a known
// duration and a video that isn't stopped. While loading there is no button, so nothing is pressed
// and the list stays empty.
it.each<[what: string, props: VideoControlsProps, centre: string | undefined, hasSlider: boolean]>([
  ['a video that was never played', {}, 'onPlay', false],
  ['a video that was played before', { progress: 12_000, duration: 60_000 }, 'onResume', false],
  ['a playing video', running, 'onPause', true],
  ['a paused video', { ...running, paused: true }, 'onResume', true],
  ['a video paused at its start', { ...running, paused: true, progress: 0 }, 'onPlay', true],
  ['a video of unknown length', { stopped: false, paused: false }, 'onPlay', false],
  ['a loading video', { ...running, loading: true }, undefined, true],
])('the button in the middle of %s', (_what, props, centre, hasSlider) => {
  const { done, names, press } = drawControls(props);
  const button = names().find((name) => name === 'Phát' || name === 'Tạm dừng');
  if (button) press(button);
  expect(done).toEqual(centre ? [centre] : []);
  expect(names().includes('Vị trí phát')).toBe(hasSlider);
});

test('a tap on a playing video with hidden controls pauses it, and does not change the sound', () => {
  const { controls, done, press, redraw } = drawControls(running);
  act(() => controls.current!.setVisibility(true));
  press('Bật tiếng');
  pass(3000);
  // Three seconds after the controls were shown, the same press calls no callback: the list still
  // holds only the first onUnmute.
  press('Bật tiếng');
  expect(done).toEqual(['onUnmute']);
  press('Tạm dừng');
  press('Bật tiếng');
  pass(3000);
  // Once the video is paused, the sound button still works although another three seconds have
  // passed.
  redraw({ paused: true });
  press('Bật tiếng');
  expect(done).toEqual(['onUnmute', 'onPause', 'onUnmute', 'onUnmute']);
});

test('each guide stays for three to ten seconds', () => {
  const guides = { ...running, speedType: 'free', tutorialVidePlayerControls: false, tutorialVidePlayerFreeData: false } as const;
  const { done, names, press, redraw } = drawControls(guides);
  const [first, second] = ['Chạm hai lần để tua', 'Không tốn dữ liệu di động'];
  // After two seconds a press doesn't finish the guide yet; after four it does. splice(0) checks
  // the list and empties it for the second guide.
  pass(2000);
  press(first!);
  expect(done).toEqual([]);
  pass(2000);
  press(first!);
  expect(done.splice(0)).toEqual(['onFinishTutorialControls']);

  redraw({ tutorialVidePlayerControls: true });
  expect(names()).toContain(second);
  // Nobody presses the second guide. It is still there after 9999 ms and finishes by itself at
  // 10,000.
  pass(9999);
  expect(done).toEqual([]);
  pass(1);
  expect(done).toEqual(['onFinishTutorialFreeData']);
});
