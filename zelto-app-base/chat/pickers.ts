import type { EditedTopic, TopicRequest } from 'common-components/registries';
import { type Done, dropped } from 'zelto-app-base/navigation/presentation';
import { showTopicEditorModal, showTopicPickerModal } from './openers';

/** Waits for the answer of a modal. Nothing comes from one that isn't opened, because another screen just is. */
function ask<Answer>(open: (resolve: (answer: Answer) => void) => Done): Promise<Answer | undefined> {
  return new Promise((resolve) => {
    if (open(resolve) === dropped) resolve(undefined);
  });
}

export function editChatTopic({ topicId, conversationId, autoFocus = true }: TopicRequest) {
  return ask<EditedTopic | null>((onTopicChange) =>
    showTopicEditorModal({ topicId, conversationId, autoFocus, onTopicChange }),
  );
}

export function pickChatTopic({ conversationId }: Pick<TopicRequest, 'conversationId'>) {
  return ask<string | null>((onPickTopic) => showTopicPickerModal({ conversationId, onPickTopic }));
}
