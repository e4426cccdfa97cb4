import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { Touchable, type TouchableProps } from './Touchable';

/**
 * The mock factories below run before ordinary constants of this module exist, so what they share
 * has to be hoisted.
 */
const { log, surface } = vi.hoisted(() => ({
  log: [] as unknown[],
  surface: { onPress: () => undefined, onLongPress: () => undefined, hitSlop: undefined as unknown },
}));

// Object.assign also copies props that are undefined, so a handler from an earlier draw doesn't
// survive a draw without one.
vi.mock('platform/touch', () => ({ TouchableOpacity: (props: object) => void Object.assign(surface, props) }));
vi.mock('platform/haptics', () => ({ trigger: (kind: string) => log.push(kind) }));
vi.mock('common-components/sound/SoundPlayer', () => ({ SoundPlayer: { playButtonClick: () => log.push('click') } }));

function drawTouchable(props: TouchableProps<string>) {
  // Emptied in place, since the mocks hold on to this very array.
  log.length = 0;
  newDrawing().draw(<Touchable data="lan" onPress={(id) => log.push(id)} {...props} />);
}

const EVERY_SECOND = { intervalPress: 1000, onLongPress: (id: string) => log.push(`long ${id}`) };

it.each([
  { when: 'the interval has passed since the last accepted press', at: [0, 900, 1800], accepted: [0, 1800] },
  { when: 'the clock was set back', at: [5000, 1000], accepted: [5000, 1000] },
])('accepts a press if $when', ({ at, accepted }) => {
  // At 900 the press comes too early. The one at 1800 counts because the interval runs from the
  // accepted press at 0, not from the rejected one. With the clock set back from 5000 to 1000, a
  // plain difference of -4000 would wrongly block the press.
  vi.useFakeTimers({ now: 0 });
  drawTouchable({ ...EVERY_SECOND, onPress: () => log.push(Date.now()) });
  for (const time of at) {
    vi.setSystemTime(time);
    surface.onPress();
  }
  vi.useRealTimers();
  expect(log).toEqual(accepted);
});

it('counts long presses towards the interval, and gives haptic feedback only for them', () => {
  drawTouchable(EVERY_SECOND);
  surface.onLongPress();
  surface.onPress();
  expect(log).toEqual(['impactLight', 'long lan']);
});

it('gives feedback before it calls the handler, and none without a handler', () => {
  const feedback = { soundEnabled: true, hapticFeedbackEnable: true };
  drawTouchable(feedback);
  surface.onPress();
  expect(log).toEqual(['impactLight', 'click', 'lan']);
  drawTouchable({ ...feedback, onPress: undefined });
  surface.onPress();
  expect(log).toEqual([]);
});

it('treats slow presses as normal ones if there is no handler for long presses', () => {
  drawTouchable({});
  expect(surface.onLongPress).toBeUndefined();
});

it('has a touch margin by default', () => {
  drawTouchable({});
  expect(surface.hitSlop).toEqual({ top: 8, bottom: 8, left: 8, right: 8 });
  // Null has to get through, as a default value replaces undefined but not null.
  drawTouchable({ hitSlop: null });
  expect(surface.hitSlop).toBeNull();
});
