import { actionSheet } from 'platform/dialogs';
import type { Attachment } from 'zelto-app-base/model/records';
import { FEED_TOPIC_EDITOR_MODAL, FEED_TOPIC_SELECTOR_MODAL, STATUS_EDITOR_PAGE } from 'zelto-app-base/model/screenNames';
import { dismissModal, pushScreen, showModalInStack } from 'zelto-app-base/navigation/presentation';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
import type { FeedTopicEditorProps } from './FeedTopicEditorModal';
import type { FeedTopicSelectorProps } from './FeedTopicSelectorModal';
import { addMedias, loadFeedTopicList, loadPostIntoEditor } from './operations';
import { changeTopic, clear, hasContent } from './state';

/** Opens the editor with the current draft. `isEditing` says that the user wants to change a post, not to write a new one. */
export function openFeedEditorScreen(isEditing = false): ThunkAction<void> {
  return (dispatch) => {
    void dispatch(loadFeedTopicList(true));
    const options = { animations: { showModal: { enabled: true }, dismissModal: { enabled: true } } };
    dispatch(showModalInStack(STATUS_EDITOR_PAGE, STATUS_EDITOR_PAGE, { isEditing }, options));
  };
}

/** There is only one draft. Asks for confirmation before something else replaces it. */
export function replaceDraft(replace: () => void): ThunkAction<void> {
  return (_, getState) => {
    if (!hasContent(getState().feedEditorState)) {
      replace();
      return;
    }
    const question = actionSheet({
      title: sentences.doYouWantDiscardFeedDraft,
      labels: [sentences.discardDraft, sentences.keepDraft],
      destructiveButtonIndex: 0,
      cancelButtonIndex: 1,
    });
    void question.then((choice) => choice === 0 && replace());
  };
}

/** Opens one of the user's posts in the editor. Continues if it is already the current draft. */
export function editFeed(id?: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const { feedEditorState } = getState();
    if (id && id === feedEditorState.feedId && hasContent(feedEditorState)) {
      dispatch(openFeedEditorScreen(true));
      return;
    }
    dispatch(replaceDraft(() => dispatch(loadPostIntoEditor(id)) && dispatch(openFeedEditorScreen(true))));
  };
}

/** Opens the editor with the given photos. */
export function editThenPost(photos: readonly Attachment[]): ThunkAction<void> {
  return (dispatch) =>
    dispatch(
      replaceDraft(() => {
        dispatch(clear());
        dispatch(addMedias(photos, true));
        dispatch(openFeedEditorScreen());
      }),
    );
}

/** Asks whether to keep or discard the draft when the editor closes. */
export function showExitEditorConfirmation(componentId: string): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const choice = await actionSheet({
      title: sentences.doYouWantDiscardFeedDraft,
      labels: [sentences.saveAsDraft, sentences.discardDraft, sentences.continueWriting],
      destructiveButtonIndex: 1,
      cancelButtonIndex: 2,
    });
    if (choice !== 0 && choice !== 1) return;
    if (choice === 1) dispatch(clear());
    flushReduxStore();
    dismissModal(componentId);
  };
}

export function openFeedTopicSelector(passProps: FeedTopicSelectorProps): ThunkAction<boolean> {
  return pushScreen({
    componentId: FEED_TOPIC_SELECTOR_MODAL,
    componentName: FEED_TOPIC_SELECTOR_MODAL,
    passProps,
  });
}

export function openFeedTopicEditor(passProps: FeedTopicEditorProps): ThunkAction<boolean> {
  return pushScreen({
    componentId: FEED_TOPIC_EDITOR_MODAL,
    componentName: FEED_TOPIC_EDITOR_MODAL,
    passProps,
    options: { animations: { push: { enabled: true }, pop: { enabled: true } } },
  });
}

/** Lets the user change the topic of the current post. */
export function chooseFeedTopic(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { topicId: selectedTopicId } = getState().feedEditorState;
    // never resolves if the user leaves without a choice
    const topicId = await new Promise<string | null>(
      (resolve) => void dispatch(openFeedTopicSelector({ resolve, selectedTopicId })),
    );
    dispatch(changeTopic(topicId));
  };
}
