/*
 * Draws one system message at a time into a fresh container and checks what a user sees and can
 * press. `open` sets the language, the registered operations and two contacts, so that ids such as
 * `hoa` become names, and returns the container. The table compares the drawn text for each code
 * and data, and the last test clicks on names and topics. The two mocks are shared by all cases
 * and collect their calls.
 */
import { Provider } from 'react-redux';
import { expect, it, test, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { SystemMessage, type SystemMessageData } from './SystemMessage';

/**
 * The outer function records the call, and the function it returns does nothing when run.
 */
const openUserPage = vi.fn(() => () => undefined);
const onTopicPress = vi.fn();

/**
 * The store outlives each case, and the same contacts are dispatched again for each drawing.
 * `data` stays optional so that a case can pass none at all.
 */
function open(code: string, data?: SystemMessageData) {
  setLanguage('en');
  setReduxContext({ openUserPage, getUserProfiles: () => async () => undefined } as never, store);
  store.dispatch(
    updateContacts([
      { id: 'minh', name: 'Minh' },
      { id: 'hoa', name: 'Hoa' },
    ]),
  );
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <SystemMessage code={code} data={data} onTopicPress={onTopicPress} />
    </Provider>,
  );
  return container;
}

const owner = 'minh';
const topic = { topicId: 't', title: 'Food', color: '#EF5350' };
/**
 * Same title as `topic` but another colour, so spreading both gives a pure change of colour. A row
 * that overrides `oldTitle` turns it into a change of title.
 */
const earlier = { oldTitle: 'Food', oldColor: '#1E88E5' };

// An empty text means that nothing readable is drawn. Topic rows have no space before the title,
// because `textContent` joins separate elements directly. The title with `{0}` must come out
// unchanged, and `constructor` must not be found as an inherited property.
it.each<[code: string, data: SystemMessageData | undefined, text: string]>([
  ['member-added', { owner, addedMember: 'hoa' }, 'Hoa added to group by Minh'],
  ['member-removed', { owner, removedMember: 'hoa' }, 'Minh removed Hoa from group'],
  ['member-quit', { owner }, 'Minh quit chat group'],
  ['member-quit', {}, ' quit chat group'],
  ['member-quit', undefined, ''],
  ['admin-promoted', { owner, otherMember: 'hoa' }, 'Minh promoted Hoa as Admin'],
  ['admin-demoted', { owner, otherMember: 'hoa' }, 'Minh demoted Hoa'],
  ['conversation-background-changed', { owner }, 'Minh changed background picture'],
  ['conversation-avatar-changed', { owner }, 'Minh changed chat group picture'],
  ['conversation-avatar-changed', {}, ''],
  ['conversation-title-changed', { owner, title: '{0} & {1}' }, 'Minh changed chat group name to "{0} & {1}"'],
  ['conversation-title-changed', { owner, title: '\u0080Team\u0081' }, 'Minh changed chat group name to "Team"'],
  ['topic-created', { owner, ...topic }, 'Minh create topicFood'],
  ['topic-created', { owner, ...topic, color: undefined }, ''],
  ['topic-title-changed', { owner, ...topic, ...earlier }, 'Minh change topic colorFoodto topicFood'],
  ['topic-title-changed', { owner, ...topic, ...earlier, oldTitle: 'Eat' }, 'Minh edited topicEatto topicFood'],
  ['topic-title-changed', { owner, ...topic, oldTitle: 'Food' }, ''],
  ['topic-deleted', { owner, ...topic }, 'Minh delete topicFood'],
  ['topic-deleted', { owner, topicId: 't' }, 'Minh delete topic'],
  ['request-permission', { owner }, ''],
  ['topic-color-changed', { owner, ...topic }, ''],
  ['constructor', { owner }, ''],
])('%s with %o shows: %s', (code, data, text) => {
  // A run of leading spaces counts as one, so a missing owner still shows as the single space in '
  // quit chat group'.
  expect(open(code, data).textContent?.replace(/^ +/, ' ')).toBe(text);
});

test('names open people unless they have left; topics open their messages unless they were deleted', () => {
  const press = (container: HTMLElement, selector: string) => container.querySelector<HTMLElement>(selector)?.click();
  // This press must come first: the mock is not cleared within the test, so a later check for no
  // calls would fail.
  press(open('member-removed', { owner, removedMember: 'hoa' }), '[role=link]');
  expect(openUserPage).not.toHaveBeenCalled();
  press(open('member-added', { owner, addedMember: 'hoa' }), '[role=link]');
  expect(openUserPage).toHaveBeenCalledExactlyOnceWith({ id: 'hoa' });
  // One call in total proves both cases: none from the deleted topic and one from the created one.
  press(open('topic-deleted', { owner, ...topic }), '[data-touchable]');
  press(open('topic-created', { owner, ...topic }), '[data-touchable]');
  expect(onTopicPress).toHaveBeenCalledExactlyOnceWith('t');
});
