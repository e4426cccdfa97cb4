/*
 * Draws the stream indicator, the live badge and the start buttons with the app's real store,
 * while the operations they call are mocks. A test sets up its case by dispatching actions, opens
 * an element, and then checks its text, its buttons or the recorded calls. Session, live state,
 * language and clock are set again before each test, because the store is shared by the whole
 * file.
 */
import { Set } from 'immutable';
import { act, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import 'zelto-app-base/live/slices';
import { addChatcamRequest, reset, type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_STATUS_END,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_PUBLISHERS,
} from 'zelto-app-base/model/streams';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import type { StoreAction } from 'zelto-app-base/store/types';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ChatCamButton } from './ChatCamButton';
import { LivecamButton } from './LivecamButton';
import { LiveStreamIndicator, type LiveStreamIndicatorProps } from './LiveStreamIndicator';
import { StreamStatusBadge } from './StreamStatusBadge';

/**
 * `act` applies the resulting updates before the next check. `void` keeps the callback from
 * returning a value, so `act` stays synchronous.
 */
const dispatch = (action: StoreAction) => act(() => void store.dispatch(action));
/**
 * Each mock returns another function, as the operations in live.fixture.tsx do. Calls are counted
 * on the outer one.
 */
const operations = {
  openChatcamBalloon: vi.fn(() => () => undefined),
  openChatCamPlayer: vi.fn(() => () => undefined),
  showChatcamButtonOptions: vi.fn(() => () => undefined),
};

beforeEach(() => {
  // React expects this flag wherever `act` is used and warns without it.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  setLanguage('en');
  setReduxContext(operations as never, store);
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  dispatch(reset());
  // Only the date and intervals are faked, so timeouts stay real. Durations below are counted from
  // 10:00:00 UTC.
  vi.useFakeTimers({ now: Date.parse('2027-01-01T10:00:00Z'), toFake: ['Date', 'setInterval', 'clearInterval'] });
  return () => vi.useRealTimers();
});

function open(element: ReactNode) {
  const { container, draw } = newDrawing();
  draw(<Provider store={store}>{element}</Provider>);
  // Searches again at each call, so a button drawn after a later dispatch is found too.
  const buttons = () => [...container.querySelectorAll<HTMLElement>('[data-touchable]')];
  return { container, buttons, press: (index = 0) => act(() => buttons()[index]!.click()) };
}

describe('a stream', () => {
  // Icons are drawn as characters of an icon font. Removing everything from U+E000 upwards leaves
  // the readable text.
  const text = (props: LiveStreamIndicatorProps) =>
    open(<LiveStreamIndicator {...props} />).container.textContent?.replaceAll(/[\u{e000}-\u{10ffff}]/gu, '');

  // Duration and count are joined without a space: 09:00:01 to 10:00:00 is "59:59", and 1250
  // becomes "1.3K". A start in the future counts as zero, one that can't be parsed shows nothing,
  // and six subscribers leave "+1". The simple appearance omits the duration.
  it.each<[LiveStreamIndicatorProps, string]>([
    [{ startTime: '2027-01-01T09:00:01Z', viewCount: 1250 }, '59:591.3K'],
    [{ startTime: Date.parse('2027-01-01T09:00:00Z'), viewCount: 1000 }, '1:00:001K'],
    [{ startTime: '2027-01-01T11:00:00Z' }, '00:00'],
    [{ startTime: 'soon', viewCount: 0 }, ''],
    [{ subcriberIdSet: Set(['a', 'b', 'c', 'd', 'e', 'f']) }, '+1'],
    [{ appearance: 'simple', startTime: '2027-01-01T09:00:00Z', viewCount: 3 }, '3'],
  ])('with %o shows %s', (props, read) => expect(text(props)).toBe(read));

  it('updates the duration', () => {
    const { container } = open(<LiveStreamIndicator startTime="2027-01-01T09:00:01Z" />);
    // Moves the date and fires the interval together, taking 59:59 over the hour.
    act(() => vi.advanceTimersByTime(1000));
    expect(container.textContent).toBe('1:00:00');
  });
});

describe('the badge of a live person', () => {
  const show = (stream: StreamChange) => {
    dispatch(updateChatCamStreamInfo({ streamerId: 'minh', ...stream }));
    return open(<StreamStatusBadge streamerId="minh" />);
  };

  it('opens their stream', () => {
    show({ streamMode: 'chatcam' }).press();
    // The mode of the stream decides: a chatcam opens in a balloon, a livestream in the player.
    expect(operations.openChatcamBalloon.mock.calls).toMatchObject([[{ streamerId: 'minh', initialPosition: 'bottom' }]]);
    show({ streamMode: 'livestream' }).press();
    expect(operations.openChatCamPlayer.mock.calls).toEqual([[{ streamerId: 'minh' }]]);
  });

  it('disappears when the stream ends', () => {
    expect(show({ alive: false }).container.textContent).toBe('');
  });
});

describe('the buttons to start a stream', () => {
  const allow = (chatcam: string, livecam: string) =>
    dispatch(
      updateGlobalPermissions({
        permissions: [
          { permission: 'stream_chatcam_publish', status: chatcam },
          { permission: 'stream_video_publish', status: livecam },
        ],
      }),
    );
  const isThere = (element: ReactNode) => open(element).buttons().length > 0;

  it('are shown only to users who may use them', () => {
    allow('denied', 'denied');
    expect([isThere(<ChatCamButton />), isThere(<LivecamButton />)]).toEqual([false, false]);
    allow('authorized', 'denied');
    expect([isThere(<ChatCamButton />), isThere(<LivecamButton />)]).toEqual([true, false]);
    allow('denied', 'authorized');
    // The permission for video alone is enough for both buttons, while the one for chatcams shows
    // only the first.
    expect([isThere(<ChatCamButton />), isThere(<LivecamButton />)]).toEqual([true, true]);
  });

  it('accept one touch in three seconds, on all tabs together', () => {
    allow('authorized', 'authorized');
    const show = operations.showChatcamButtonOptions;
    open(<ChatCamButton scopes={['anyone']} />).press();
    expect(show).toHaveBeenCalledExactlyOnceWith({ source: undefined, scopes: ['anyone'] });
    const other = open(<ChatCamButton />);
    // Sets the date without firing timers. 2999 ms after the first press the other button still
    // refuses, and one more millisecond makes it accept, so the limit itself is allowed.
    vi.setSystemTime(Date.now() + 2999);
    other.press();
    expect(show).toHaveBeenCalledOnce();
    vi.setSystemTime(Date.now() + 1);
    other.press();
    expect(show).toHaveBeenCalledTimes(2);
    // sets the clock back
    vi.setSystemTime(0);
    // The last press now lies in the future. The touch must still count, or the buttons would stay
    // dead until the clock had caught up.
    other.press();
    expect(show).toHaveBeenCalledTimes(3);
  });

  it('show the user’s own stream and the requests to watch it', () => {
    allow('authorized', 'authorized');
    const { buttons } = open(<ChatCamButton />);
    // The id is that of the signed-in user, which makes this their own stream.
    const change = (status: StreamChange['status']) =>
      dispatch(updateChatCamStreamInfo({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS, status }));
    const isBusy = () => buttons()[0]!.getAttribute('aria-disabled') === 'true';
    change(CHAT_CAM_STATUS_READY);
    // Between ready and streaming the button is disabled, so a second touch can't interfere with
    // the start.
    expect(isBusy()).toBe(true);
    change(CHAT_CAM_STATUS_STREAMING);
    expect(isBusy()).toBe(false);
    dispatch(addChatcamRequest({ id: 'asked', senderId: 'minh', createdTimeMs: 1 }));
    expect(buttons()[0]!.getAttribute('aria-label')).toBe('Chatcam, Requests: 1');
    change(CHAT_CAM_STATUS_END);
    expect(isBusy()).toBe(false);
  });
});
