/*
 * Checks which post the text goes to when an unfinished change of post p is emptied and written
 * anew, depending on how the editor was opened.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { newDrawing } from 'common-components/testing';
import { expect, it } from 'vitest';
import { store } from 'zelto-app-base/store/store';
import { changeFeedId, changeTitle, clear } from './state';
import { StatusEditor } from './StatusEditor';

it.each([
  ['a new post', false, undefined],
  ['the old post, if it was opened to change that', true, 'p'],
])('writes %s after an unfinished change of a post was emptied', (_, isEditing, feedId) => {
  // Leaves a draft that belongs to p and has content.
  for (const action of [clear(), changeFeedId('p'), changeTitle('Mưa')]) store.dispatch(action);
  const { draw } = newDrawing();
  draw(
    <Provider store={store}>
      <StatusEditor componentId="editor" isEditing={isEditing} isInFront />
    </Provider>,
  );
  // Mounting alone must not detach a draft that has content.
  expect(store.getState().feedEditorState.feedId).toBe('p');
  // Each change has its own act, so the effects for the empty title run before the next one.
  for (const title of ['', 'Nắng']) act(() => void store.dispatch(changeTitle(title)));
  expect(store.getState().feedEditorState).toMatchObject({ title: 'Nắng', feedId });
});
