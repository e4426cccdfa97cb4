/*
 * Checks the life cycle of `BaseScreen` by mounting a small chat screen and calling by hand what
 * navigation would call. The screen logs its callbacks, so a test can compare their exact order.
 * The current screen, the back button and the route tracker are shared by the whole module. `show`
 * therefore unmounts its screen after each test, so that it doesn't remain the current one for the
 * next.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { Text } from 'react-native';
import { answerBack } from 'platform/navigation/back';
import { statusBar } from 'platform/system';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { CHAT_PAGE, LOG_PAGE, MEDIA_VIEWER_PAGE } from 'zelto-app-base/model/screenNames';
import {
  BaseScreen,
  coverCurrentScreen,
  currentScreenDidAppear,
  currentScreenDidDisappear,
  getCurrentScreen,
  getCurrentScreenProps,
  type ScreenProps,
  uncoverCurrentScreen,
} from './BaseScreen';
import { appearRoute, disappearRoute, getCurrentComponentId } from './routeTracker';

// Tells React that `act` is in use here. Otherwise it would warn about updates.
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

// Vitest runs the returned function after each test. The fake timers let `nextFrame` decide when
// an animation frame passes.
beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

interface ChatProps {
  conversationId: string;
  text?: string;
}

class ChatPage extends BaseScreen<ChatProps> {
  readonly log: string[] = [];

  /**
   * Screens with the same conversation count as showing the same content, even if their component
   * ids differ.
   */
  override getUniqueScreenId = () => this.props.conversationId;
  override onResume = () => void this.log.push('resume');
  override onPause = () => void this.log.push('pause');
  override onDestroy = () => void this.log.push('destroy');
  override onDestroyCompletely = () => void this.log.push('destroy completely');
  override onBackPress = () => true;

  override render() {
    return <Text>{this.props.text}</Text>;
  }
}

/**
 * Mounts a screen outside the document and returns its instance along with ways to redraw and
 * unmount it. `draw` applies its changes to the first props, not to those of the previous draw.
 */
function show<Props extends ScreenProps, Screen>(Type: new (props: Props) => Screen & BaseScreen<Props>, props: Props) {
  const container = document.createElement('div');
  const root = createRoot(container);
  let screen!: Screen;
  // React calls the ref with null when it detaches the screen. Keeping the last instance lets
  // tests read the log after unmounting.
  const draw = (changes?: Partial<Props>) =>
    act(() => root.render(<Type {...props} {...changes} ref={(shown: Screen | null) => void (screen = shown ?? screen)} />));
  const unmount = () => act(() => root.unmount());
  // Registered before the first draw, so it also runs if drawing fails. A second unmount does
  // nothing, so tests may unmount the screen themselves.
  onTestFinished(unmount);
  draw();
  return { container, draw, screen, unmount };
}

const showChat = (componentId = 'chat') => show(ChatPage, { componentId, conversationId: 'an', text: 'Chào' });

const nextFrame = () => act(() => vi.advanceTimersToNextFrame());

it('is redrawn only while visible, and catches up when it becomes visible', () => {
  const { container, draw, screen } = showChat();
  screen.componentDidAppear();
  draw({ text: 'Ăn cơm chưa?' });
  expect(container.textContent).toBe('Ăn cơm chưa?');

  screen.componentDidDisappear();
  nextFrame();
  // The new props arrive while the screen is hidden, so the old text must stay until it has
  // appeared again and a frame has passed.
  draw({ text: 'Rồi' });
  expect(container.textContent).toBe('Ăn cơm chưa?');
  screen.componentDidAppear();
  nextFrame();
  expect(container.textContent).toBe('Rồi');
});

it('resumes once each time it becomes visible, and again when forced', () => {
  const { screen } = showChat();
  const setColor = vi.spyOn(statusBar, 'setBackgroundColor');
  // The screen hasn't appeared yet, so this must not log a pause.
  screen.componentDidDisappear();
  screen.componentDidAppear();
  screen.componentDidAppear();
  expect(setColor).toHaveBeenCalledTimes(1);
  screen.componentForceDidAppear();
  expect(setColor).toHaveBeenCalledTimes(2);
  currentScreenDidDisappear();
  currentScreenDidDisappear();
  currentScreenDidAppear();
  // The two calls of `componentDidAppear` give one resume and the forced one gives another. The
  // two disappearances give one pause, and the last appearance gives the final resume.
  expect(screen.log).toEqual(['resume', 'resume', 'pause', 'resume']);
});

it('pauses without redrawing under a transparent cover, even if the app returns to the front meanwhile', () => {
  const { screen } = showChat();
  screen.componentDidAppear();
  nextFrame();
  // Spied on after the first frame, so that the draws caused by appearing aren't counted.
  const render = vi.spyOn(screen, 'render');
  coverCurrentScreen();
  currentScreenDidDisappear();
  currentScreenDidAppear();
  nextFrame();
  // Hiding and showing the app under the cover adds nothing to the log, the back button isn't
  // handled, and the screen isn't drawn.
  expect([screen.log, answerBack(), render.mock.calls]).toEqual([['resume', 'pause'], false, []]);
  uncoverCurrentScreen();
  expect([screen.log.at(-1), answerBack()]).toEqual(['resume', true]);
});

it('is in front again after its cover has closed, not the tab below', () => {
  appearRoute('modal', LOG_PAGE);
  showChat('modal').screen.componentDidAppear();
  coverCurrentScreen();
  appearRoute('viewer', MEDIA_VIEWER_PAGE);
  disappearRoute('viewer', MEDIA_VIEWER_PAGE);
  uncoverCurrentScreen();
  expect(getCurrentComponentId()).toBe('modal');
  // `show` doesn't touch the routes that a test has added, so this one is removed by hand to keep
  // it out of later tests.
  disappearRoute('modal', LOG_PAGE);
});

it('handles the back button only while mounted and visible', () => {
  const { screen, unmount } = showChat();
  expect(answerBack()).toBe(false);
  screen.componentDidAppear();
  expect(answerBack()).toBe(true);
  screen.componentDidDisappear();
  expect(answerBack()).toBe(false);
  // Made visible again, so that the unmounting alone has to release the back button.
  screen.componentDidAppear();
  unmount();
  expect(answerBack()).toBe(false);
});

it('leaves the back button to the screen on top, even if both are visible', () => {
  const [lower, upper] = [showChat('lower'), showChat('upper')];
  lower.screen.componentDidAppear();
  upper.screen.componentDidAppear();
  // The lower screen would answer true, so the false below shows that it isn't asked.
  upper.screen.onBackPress = () => false;
  expect(answerBack()).toBe(false);
  upper.unmount();
  expect(answerBack()).toBe(true);
});

it('is destroyed completely with the last screen that shows the same content', () => {
  // Both show the conversation 'an', so the complete destruction has to wait for the second one.
  const [first, second] = [showChat('first'), showChat('second')];
  first.unmount();
  expect(first.screen.log).toEqual(['destroy']);
  second.unmount();
  expect(second.screen.log).toEqual(['destroy', 'destroy completely']);
});

it('is destroyed completely even if a callback fails', () => {
  const report = vi.fn();
  vi.stubGlobal('reportError', report);
  const { screen, unmount } = showChat();
  const failure = new Error('No such conversation.');
  screen.onDestroy = () => {
    throw failure;
  };
  unmount();
  // Comes before the checks, so that a failed one doesn't leave the stub in place.
  vi.unstubAllGlobals();
  expect(report).toHaveBeenCalledExactlyOnceWith(failure);
  // 'destroy' is absent because the failing callback has replaced the one that logs it.
  expect(screen.log).toEqual(['destroy completely']);
});

it('the current screen is the mounted one that became visible last', () => {
  // Without a mounted screen, the props are an empty object and not undefined.
  expect(getCurrentScreenProps()).toEqual({});
  const [lower, upper] = [showChat('lower'), showChat('upper')];
  lower.screen.componentDidAppear();
  upper.screen.componentDidAppear();
  expect(getCurrentScreen()).toBe(upper.screen);
  // The lower screen becomes the current one again without a new call of `componentDidAppear`.
  upper.unmount();
  expect(getCurrentScreenProps()).toEqual({ componentId: 'lower', conversationId: 'an', text: 'Chào' });
  // The component name isn't among the props of the screen. It's added once the route tracker
  // knows the component id.
  appearRoute('lower', CHAT_PAGE);
  expect(getCurrentScreenProps()).toMatchObject({ componentId: 'lower', componentName: CHAT_PAGE });
});
