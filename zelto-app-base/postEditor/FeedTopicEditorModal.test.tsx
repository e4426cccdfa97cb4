/*
 * Tests the topic editor as a mounted screen, with the dialogs, the navigation and the creating
 * operation replaced by mocks. `open` draws the screen, and its `save` enters a name, presses the
 * save button and hands back control over when and how the service answers. That lets a test leave
 * the screen while the request is still pending.
 */
import { act } from 'react';
import { alert } from 'platform/dialogs';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { REACTION_MAP } from 'zelto-app-base/model/domain';
import type { FeedTopic } from 'zelto-app-base/model/records';
import { pop } from 'zelto-app-base/navigation/presentation';
import { setLanguage } from 'zelto-app-base/strings/language';
import { FeedTopicEditorModal } from './FeedTopicEditorModal';
import { createFeedTopic } from './operations';

vi.mock('platform/dialogs', async (load) => ({ ...(await load<object>()), alert: vi.fn() }));
vi.mock('zelto-app-base/navigation/presentation', async (load) => ({ ...(await load<object>()), pop: vi.fn() }));
vi.mock('./operations', async (load) => ({
  ...(await load<object>()),
  createFeedTopic: vi.fn(),
}));

// Call counts would otherwise carry over between tests, and one test compares an English message.
beforeEach(() => {
  vi.clearAllMocks();
  setLanguage('en');
});

function open() {
  const resolve = vi.fn();
  const { container, draw, clear } = newDrawing();
  let screen: FeedTopicEditorModal | null = null;
  // React passes null to the ref on unmounting; the last instance is kept instead.
  draw(<FeedTopicEditorModal ref={(shown) => void (screen = shown ?? screen)} componentId="editor" resolve={resolve} />);
  act(() => screen!.componentDidAppear());
  return {
    resolve,
    leave: clear,
    save(name: string) {
      let answer: (topic?: FeedTopic) => void = () => {};
      // The promise stays pending until the test calls succeed or fail, which answer with a topic
      // or with undefined.
      vi.mocked(createFeedTopic).mockReturnValue(() => new Promise((resolve) => (answer = resolve)));
      act(() => screen!.setState({ name }));
      act(() => screen!.navigationButtonPressed({ buttonId: 'FeedTopicEditorScreen.Save' }));
      // Undefined if nothing was created, as with a blank name.
      const [topic] = vi.mocked(createFeedTopic).mock.lastCall ?? [];
      return { topic, succeed: () => act(async () => answer({ id: 'new' })), fail: () => act(async () => answer()) };
    },
    name: () => container.querySelector('input')!.value,
  };
}

it('returns the new topic to the caller and closes', async () => {
  const editor = open();
  const { topic, succeed } = editor.save('Sunday');
  expect(topic).toEqual({ name: 'Sunday', color: expect.stringMatching(/^#[\dA-F]{6}$/), reactions: REACTION_MAP });
  await succeed();
  expect(editor.resolve).toHaveBeenCalledWith('new');
  expect(pop).toHaveBeenCalledWith('editor');
});

it('does not close another screen when the user has left before the topic was created', async () => {
  const editor = open();
  const { succeed } = editor.save('Sunday');
  // Unmounts while the request is pending, so the late answer must neither reach the caller nor
  // pop a screen.
  editor.leave();
  await succeed();
  expect(editor.resolve).not.toHaveBeenCalled();
  expect(pop).not.toHaveBeenCalled();
});

it('asks for a name, and keeps the input when the service fails', async () => {
  const editor = open();
  // Spaces alone count as no name: the alert appears and no request starts.
  editor.save('  ');
  expect(createFeedTopic).not.toHaveBeenCalled();
  expect(alert).toHaveBeenCalledOnce();
  await editor.save('Sunday').fail();
  expect(alert).toHaveBeenLastCalledWith(expect.objectContaining({ message: 'Create topic error' }));
  expect(editor.name()).toBe('Sunday');
  expect(pop).not.toHaveBeenCalled();
});
