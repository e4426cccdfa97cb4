/*
 * Tests the functions that open a modal and wait for its answer, and the two topic modals
 * themselves. For the functions, `showModalScreen` is mocked, and the tests call the callbacks it
 * was given as a modal would. For the modals, the editor and the picker inside are replaced by
 * components that draw nothing and only store their callback, so a test can answer in place of the
 * user.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import type { ChatTopicEditorProps } from 'common-components/chat/topics/ChatTopicEditor';
import type { EditedTopic } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { dismissModal, showModalScreen } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import * as asking from './asking';
import { ChatTopicEditorModal } from './ChatTopicEditorModal';
import { ChatTopicPickerModal } from './ChatTopicPickerModal';

// Only these two functions are replaced; the rest of the module stays real.
vi.mock('zelto-app-base/navigation/presentation', async (load) => ({
  ...(await load<object>()),
  dismissModal: vi.fn(),
  showModalScreen: vi.fn(),
}));

/**
 * Set again whenever a mocked component renders, so each variable holds the callback of the one
 * drawn last.
 */
let report: ChatTopicEditorProps['onTopicChange'];
let pick: (topicId: string) => void;
vi.mock('common-components/chat/topics/ChatTopicEditor', () => ({
  ChatTopicEditor: ({ onTopicChange }: ChatTopicEditorProps) => void (report = onTopicChange),
}));
vi.mock('common-components/chat/topics/ChatTopicPicker', () => ({
  ChatTopicPicker: ({ onPickTopic }: { onPickTopic: typeof pick }) => void (pick = onPickTopic),
}));

// The mocked return value is a function because the result gets dispatched; its true means that
// the modal opened. The reset also removes the false that one test sets.
beforeEach(() => {
  vi.mocked(dismissModal).mockClear();
  vi.mocked(showModalScreen)
    .mockReset()
    .mockReturnValue(() => true);
});

type Callbacks = Record<string, (answer?: unknown) => void>;
/**
 * The third argument of the latest call holds the modal's props, callbacks included.
 */
const given = () => vi.mocked(showModalScreen).mock.lastCall![2] as Callbacks;

// Each row names the callback that carries the answer. The first one also checks that `autoFocus`
// becomes true when it isn't given.
it.each<[string, () => Promise<unknown>, string, object]>([
  ['a changed topic', () => asking.editChatTopic({ topicId: 'food' }), 'onTopicChange', { topicId: 'food', autoFocus: true }],
  ['a topic', () => asking.pickChatTopic({ conversationId: 'group' }), 'onPickTopic', { conversationId: 'group' }],
  ['places to share to', asking.selectToShare, 'onDidSelect', {}],
  ['contacts', asking.pickContacts, 'onDidSelect', {}],
  ['a text', () => asking.getText({ title: 'Mật khẩu' }), 'resolve', { title: 'Mật khẩu' }],
])('asks for %s and waits for the answer', async (_, ask, callback, props) => {
  // Must not be awaited yet: the promise stays pending until the callback is called below.
  const answer = ask();
  expect(given()).toMatchObject(props);
  given()[callback]!('answer');
  expect(await answer).toBe('answer');
});

it('does not wait for a modal that does not open', async () => {
  vi.mocked(showModalScreen).mockReturnValue(() => false);
  expect(await asking.pickChatTopic({ conversationId: 'group' })).toBeUndefined();
  // A text request rejects here, while the others resolve to undefined.
  await expect(asking.getText({})).rejects.toBeUndefined();
});

it('rejects when the user cancels', async () => {
  const text = asking.getText({});
  given().reject!();
  await expect(text).rejects.toBeUndefined();
});

it('closes an editor only once, and never one that was opened later', () => {
  const open = () => {
    const onTopicChange = vi.fn<(topic: EditedTopic | null) => void>();
    const { draw, clear } = newDrawing();
    // Both editors get the same `componentId`, so a late dismissal by the first one would close
    // the second.
    draw(<ChatTopicEditorModal componentId="editor" conversationId="group" onTopicChange={onTopicChange} />);
    return { onTopicChange, clear };
  };
  const { onTopicChange, clear } = open();
  // Saved now, because drawing the next editor overwrites `report`.
  const reportLate = report;
  clear();
  expect(onTopicChange.mock.calls).toEqual([[null]]);
  const next = open();
  // The first editor is unmounted by now, so its `finish` returns before it dismisses anything.
  reportLate({ topicId: 'late' });
  expect(dismissModal).not.toHaveBeenCalled();
  report({ topicId: 'new' });
  expect(dismissModal).toHaveBeenCalledExactlyOnceWith('editor');
  expect(next.onTopicChange).toHaveBeenCalledExactlyOnceWith({ topicId: 'new' });
});

it('returns the picked topic after the picker has closed', () => {
  const onPickTopic = vi.fn();
  const { draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <ChatTopicPickerModal componentId="picker" conversationId="group" onPickTopic={onPickTopic} />
    </Provider>,
  );
  // Picking only stores the id and asks for the dismissal. As that is mocked, the picker stays
  // mounted until `clear`, which shows that the answer comes from `onDestroy`.
  act(() => pick('food'));
  expect(dismissModal).toHaveBeenCalledOnce();
  expect(onPickTopic).not.toHaveBeenCalled();
  clear();
  expect(onPickTopic.mock.calls).toEqual([['food']]);
});
