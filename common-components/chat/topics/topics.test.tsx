/*
 * Drives the topic editor, the topic picker and its button through the real store, with operations
 * whose requests stay open until a test settles them. A test puts topics into the store, draws a
 * component with open(), works it by visible text or aria-label, and then compares the recorded
 * requests and callbacks. The store is a single module-level object that all the tests share, so
 * the setup before each test opens the session and adds the conversation again, while the
 * operations are made anew.
 */
import { act, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type EditedTopic, setNativeContext, setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateConversations, updateTopics } from 'zelto-app-base/chat/actions';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { spokenNames } from 'zelto-app-base/strings/spoken';
import { ChatTopicEditor, type ChatTopicEditorProps } from './ChatTopicEditor';
import { ChatTopicPicker } from './ChatTopicPicker';
import { ChatTopicPickerButton } from './ChatTopicPickerButton';

/** An operation whose calls wait until the test answers them or lets them fail. */
function newOperation() {
  // Both ways of settling resolve the promise. A failed request is one that resolves to undefined,
  // not one that rejects.
  const calls: { values: unknown[]; answer(result: object): Promise<void>; fail(): Promise<void> }[] = [];
  // Takes the arguments first and returns a function that starts the request, the shape of a thunk
  // action. A call is recorded when that inner function runs, so an action that is made but not
  // dispatched leaves no trace.
  const operation =
    (...values: unknown[]) =>
    () =>
      new Promise<object | undefined>((resolve) => {
        // The async act() waits for the updates that follow the answer, so a test can check the
        // result right after awaiting it.
        const settle = (result?: object) => act(async () => resolve(result));
        calls.push({ values, answer: settle, fail: () => settle() });
      });
  return { calls, operation };
}

/**
 * Replaced before each test, so calls[0] is the first request of the current test.
 */
let created: ReturnType<typeof newOperation>;
let updated: ReturnType<typeof newOperation>;

beforeEach(() => {
  // The tests find buttons by English words such as 'create' and 'done', so the language has to be
  // fixed first.
  setLanguage('en');
  created = newOperation();
  updated = newOperation();
  // The cast is needed because the fakes take unknown arguments and answer with plain objects,
  // unlike the typed operations.
  setReduxContext({ createTopic: created.operation, updateTopicInfo: updated.operation } as never, store);
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  store.dispatch(updateConversations([{ id: 'group', conversationType: 'group' }]));
});

/**
 * Sends the id and just the fields given. The void drops what dispatch returns, which keeps act()
 * synchronous.
 */
const changeTopic = (changes: object) => act(() => void store.dispatch(updateTopics({ topics: [{ id: 'food', ...changes }] })));

function open(element: ReactNode) {
  const { container, draw } = newDrawing();
  draw(<Provider store={store}>{element}</Provider>);
  // Looked up at each use, so a test goes on working if a redraw replaces the element.
  const field = () => container.querySelector('input')!;
  // Compares the whole text in lower case, so 'create' finds "Create" but not a longer label. The
  // result is undefined if there is no such button, which the picker test relies on.
  const button = (name: string) =>
    [...container.querySelectorAll<HTMLElement>('[role=button]')].find(({ textContent }) => textContent?.toLowerCase() === name);
  return {
    container,
    field,
    button,
    press: (name: string) => act(() => button(name)!.click()),
    type: (text: string) =>
      act(() => {
        // React remembers the last value set through the element's own property and ignores an
        // input event that brings no change. The setter of the prototype goes around that memory,
        // so the event below counts as typing.
        Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field(), text);
        field().dispatchEvent(new Event('input', { bubbles: true }));
      }),
    // Gives the spoken name of the checked colour, or the colour code itself if it has no name. It
    // throws if nothing is checked.
    selected: () => container.querySelector('[aria-checked=true]')!.getAttribute('aria-label'),
    select: (name: string) => act(() => container.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click()),
  };
}

describe('the editor', () => {
  function edit(props: Partial<ChatTopicEditorProps>) {
    const onTopicChange = vi.fn<(topic: EditedTopic | null) => void>();
    return { onTopicChange, ...open(<ChatTopicEditor {...props} onTopicChange={onTopicChange} />) };
  }

  it('creates a topic once it has a title, and only one after several quick presses', async () => {
    const editor = edit({ conversationId: 'group' });
    // The test doesn't assume which colour a new topic starts with. It reads the selected name and
    // looks up the matching code, to expect it in the request.
    const [color] = Object.entries(spokenNames.colors).find(([, name]) => name === editor.selected())!;
    // A title of spaces counts as empty: the press that follows must leave no entry in
    // created.calls.
    editor.type('  ');
    editor.press('create');
    editor.type('Ăn gì');
    editor.press('create');
    // The first request is still open here, so this further press must not start a second one. The
    // button is found by its label this time, not by its text.
    act(() => editor.container.querySelector<HTMLElement>('[aria-label=Create]')!.click());
    expect(created.calls.map(({ values }) => values)).toEqual([['group', { title: 'Ăn gì', color }]]);

    // A failure must leave the title in place, report nothing and free the button, so that the
    // next press makes calls[1].
    await created.calls[0]!.fail();
    expect([editor.onTopicChange.mock.calls, editor.field().value]).toEqual([[], 'Ăn gì']);
    editor.press('create');
    await created.calls[1]!.answer({ conversationId: 'group', topicId: 'new' });
    expect(editor.onTopicChange).toHaveBeenCalledExactlyOnceWith({ conversationId: 'group', topicId: 'new' });
  });

  it('keeps a colour outside the palette until another is chosen', () => {
    changeTopic({ title: 'Quán mới', color: '#EF5350' });
    const editor = edit({ topicId: 'food' });
    // This colour has no name in the palette, so its code serves as the label.
    expect(editor.selected()).toBe('#EF5350');
    editor.press('update');
    // The update is still unanswered, so closing is what reports null, and it is the sole report.
    editor.press('close');
    expect(editor.onTopicChange.mock.calls).toEqual([[null]]);
    // The fake update changes nothing in the store, so the second editor starts from '#EF5350'
    // again.
    const other = edit({ topicId: 'food' });
    other.select('Teal');
    other.press('update');
    // An update carries both title and colour, even if one or neither of them was changed.
    const values = ['#EF5350', '#009688'].map((color) => ['food', { title: 'Quán mới', color }]);
    expect(updated.calls.map((call) => call.values)).toEqual(values);
  });

  it('keeps the input when the service refuses it', async () => {
    changeTopic({ title: 'Quán mới', color: '#F44336' });
    const editor = edit({ topicId: 'food' });
    editor.type('Quán ngon');
    editor.press('update');
    // The store takes the new title early and then returns to the old one, as with an optimistic
    // update that is rolled back. The editor must not take the way back for a change by someone
    // else, which would overwrite 'Quán ngon'.
    changeTopic({ title: 'Quán ngon' });
    changeTopic({ title: 'Quán mới' });
    await updated.calls[0]!.fail();
    expect([editor.field().value, editor.onTopicChange.mock.calls]).toEqual(['Quán ngon', []]);
  });

  it('shows a new title by someone else, but otherwise keeps the input', () => {
    changeTopic({ title: 'Quán mới', color: '#F44336' });
    const editor = edit({ topicId: 'food' });
    editor.type('Quán ngon');
    // The topic changes but its title doesn't, so the typed text has to stay. The next change
    // brings a different title, and that one replaces the input.
    changeTopic({ modifiedAgeInMs: 5 });
    expect(editor.field().value).toBe('Quán ngon');
    changeTopic({ title: 'Quán cũ' });
    expect(editor.field().value).toBe('Quán cũ');
  });
});

it('lets the user pick a topic, last changed first, or create a new one', async () => {
  // The field is an age, so the smaller number is the later change: 10 comes before 900, although
  // it is given second.
  const topics = [
    { id: 'old', title: 'Cũ', modifiedAgeInMs: 900 },
    { id: 'new', title: 'Mới', modifiedAgeInMs: 10 },
  ];
  act(() => void store.dispatch(updateTopics({ conversationId: 'group', topics })));
  const onPickTopic = vi.fn();
  const picker = open(<ChatTopicPicker conversationId="group" onPickTopic={onPickTopic} />);
  const labels = [...picker.container.querySelectorAll('[role=button]')].map(({ textContent }) => textContent);
  expect(labels).toEqual([expect.stringContaining('Mới'), expect.stringContaining('Cũ')]);
  act(() => picker.container.querySelector<HTMLElement>('[role=button]')!.click());
  expect(onPickTopic).toHaveBeenLastCalledWith('new');

  // There is no button to create a topic until a title is typed.
  expect(picker.button('done')).toBeUndefined();
  picker.type('Trà chiều');
  picker.press('done');
  // The picker sends a title without a colour, unlike the editor.
  expect(created.calls[0]!.values).toEqual(['group', { title: 'Trà chiều' }]);
  // The id in the answer is passed on as if the user had picked that topic.
  await created.calls[0]!.answer({ conversationId: 'group', topicId: 'tea' });
  expect(onPickTopic).toHaveBeenLastCalledWith('tea');
});

it('passes on the picked topic, and nothing if none was picked', async () => {
  // One outcome for each press: a topic, closing without a choice, and a failure. The last two
  // must not reach onPickTopic, and the rejection must not escape from the press.
  const answers = [() => Promise.resolve('tea'), () => Promise.resolve(null), () => Promise.reject(new Error('Offline'))];
  setNativeContext({ pickChatTopic: () => answers.shift()!() });
  const onPickTopic = vi.fn();
  const { container } = open(<ChatTopicPickerButton conversationId="group" onPickTopic={onPickTopic} />);
  for (let presses = 0; presses < 3; presses += 1) {
    // Each press is awaited, so its promise has settled before the next one takes its answer from
    // the list.
    await act(async () => container.querySelector<HTMLElement>('[role=button]')!.click());
  }
  expect(onPickTopic.mock.calls).toEqual([['tea']]);
});
