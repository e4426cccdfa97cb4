import type { ShareTarget, SharePickerResult } from 'common-components/chat/pickers/shareTargets';
import type { EditedTopic, TopicRequest } from 'common-components/registries';
import {
  showContactPickerModal,
  showSharePickerModal,
  showTextInputModal,
  showTopicEditorModal,
  showTopicPickerModal,
} from 'zelto-app-base/chat/openers';
import { store } from 'zelto-app-base/store/store';
import type { TextInputModalProps } from './TextInputModal';

const { dispatch } = store;

/**
 * Opens a modal and waits for its answer. Resolves to undefined if the modal can't open because another screen is just
 * opening.
 */
function ask<Answer>(open: (resolve: (answer: Answer) => void) => boolean): Promise<Answer | undefined> {
  return new Promise((resolve) => {
    if (!open(resolve)) resolve(undefined);
  });
}

/** Resolves to null when the user closes the editor. */
export function editChatTopic({ topicId, conversationId, autoFocus = true }: TopicRequest) {
  return ask<EditedTopic | null>((onTopicChange) =>
    dispatch(showTopicEditorModal({ topicId, conversationId, autoFocus, onTopicChange })),
  );
}

/** Resolves to the id of a topic. */
export function pickChatTopic({ conversationId }: { conversationId: string }) {
  return ask<string | null>((onPickTopic) => dispatch(showTopicPickerModal({ conversationId, onPickTopic })));
}

// The promises below never settle if the user closes the modal without an answer.

export const selectToShare = () => ask<SharePickerResult>((onDidSelect) => dispatch(showSharePickerModal({ onDidSelect })));

export function pickContacts() {
  return ask<{ selections: readonly ShareTarget[] }>((onDidSelect) => dispatch(showContactPickerModal({ onDidSelect })));
}

/** Rejects without a reason when the user cancels. */
export function getText(options: Omit<TextInputModalProps, 'resolve' | 'reject'>): Promise<string | undefined> {
  return new Promise((resolve, reject: () => void) => {
    if (!dispatch(showTextInputModal({ ...options, resolve, reject }))) reject();
  });
}
