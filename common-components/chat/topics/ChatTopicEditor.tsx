/*
 * Shows a card with a title field and colour dots for creating or editing a topic, over a dark
 * veil. The input lives in a draft that starts from the stored topic and follows changes to it.
 * Saving goes through one of two operations, and the result is passed to onTopicChange only if
 * there is one. Closing reports null through the same callback.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { FieldCard } from 'common-components/forms/FieldCard';
import { type EditedTopic, type TopicRequest, useOperation } from 'common-components/registries';
import { BLACK_50 } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { ColorPicker, PALETTE } from 'common-components/topics/ColorPicker';
import { ScrollView } from 'platform/lists';
import { selectTopics } from 'zelto-app-base/chat/conversations/selectors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ChatTopic } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints, commonLabels, commonSentences } from 'zelto-app-base/strings/common';

export interface ChatTopicEditorProps extends TopicRequest {
  /** Receives null if the user has closed the editor. */
  onTopicChange(topic: EditedTopic | null): void;
}

/** Fits six dots in a row, so that they have space above the keyboard of a small phone. */
const DOT_SIZE = Math.min(36, Math.floor((DeviceInfo.screenWidth - 20 * MARGIN_H) / 6));

/**
 * The input of the editor. If someone else changes the topic meanwhile, shows the new values, unless the input is being
 * saved.
 */
function useDraft(topic: ChatTopic | undefined, isSaving: boolean) {
  // For a new topic both values fall back to fixed defaults, so the comparison below finds no
  // difference and the draft is left alone.
  const { title = '', color } = topic ?? {};
  const [draft, setDraft] = useState({ title, color });
  const [stored, setStored] = useState({ title, color });
  // Setting state while rendering makes React render again at once, before the old values are
  // shown. Updating stored is what ends this: otherwise the condition would stay true and the
  // renders would repeat.
  if (stored.title !== title || stored.color !== color) {
    setStored({ title, color });
    // A change from outside replaces both fields, including unsaved input. During a save only
    // stored moves on, so the topic's own update, arriving early, doesn't disturb the draft.
    if (!isSaving) setDraft({ title, color });
  }
  // Merges into the latest draft, so a new title keeps the colour and a new colour keeps the
  // title.
  return { draft, change: (changes: Partial<typeof draft>) => setDraft((latest) => ({ ...latest, ...changes })) };
}

/** Creates a topic in a conversation, or changes the title and colour of an existing one. */
export function ChatTopicEditor(props: ChatTopicEditorProps) {
  const { topicId, conversationId, autoFocus = true, onTopicChange } = props;
  const topic = useSelector((state: RootState) => selectTopics(state)?.get(topicId ?? ''));
  const [isBusy, setBusy] = useState(false);
  const { draft, change } = useDraft(topic, isBusy);
  const createTopic = useOperation('createTopic');
  const updateTopicInfo = useOperation('updateTopicInfo');
  // if the topic has a colour outside the palette, offer that too
  const [{ initColor, colors }] = useState(() => {
    // Evaluated for the first render only, so the dots keep their order while the editor is open.
    // An own colour outside the palette is put in front, which makes the list one longer.
    const own = topic?.color;
    return { initColor: own, colors: own && !PALETTE.includes(own) ? [own, ...PALETTE] : PALETTE };
  });

  const { title, color } = draft;
  // A new topic starts without a colour, so it can't be saved until one has been chosen, even with
  // a title.
  const isComplete = !isBlank(title) && color !== undefined;
  async function save() {
    // The keyboard's submit key also leads here and isn't covered by the disabled button, so the
    // same conditions are checked again.
    if (!isComplete || isBusy) return;
    setBusy(true);
    // A topicId means editing, even if a conversationId is given too. With neither, nothing is
    // called and the editor stays open.
    const saved = topicId
      ? await updateTopicInfo(topicId, { title, color })
      : conversationId && (await createTopic(conversationId, { title, color }));
    // Without a result the editor stays open with the draft intact, so the user can try again.
    if (saved) onTopicChange(saved);
    setBusy(false);
  }
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      style={styles.veil}
      contentContainerStyle={styles.content}
    >
      <FieldCard
        title={topicId ? commonSentences.editTopic : commonSentences.createTopic}
        upperCase
        field={{
          accessibilityLabel: commonHints.enterTopicTitle,
          placeholder: commonHints.enterTopicTitle,
          value: title,
          autoFocus,
          returnKeyType: 'done',
          onChangeText: (text) => change({ title: text }),
          onSubmitEditing: save,
        }}
        rightLabel={topicId ? commonLabels.update : commonLabels.create}
        disabled={!isComplete}
        isBusy={isBusy}
        onClose={() => onTopicChange(null)}
        onConfirm={save}
      >
        <ColorPicker
          pallete={colors}
          initColor={initColor}
          colorDotSize={DOT_SIZE}
          onSelectColor={(chosen) => change({ color: chosen })}
        />
      </FieldCard>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  veil: { flex: 1, backgroundColor: BLACK_50 },
  content: { flexGrow: 1, justifyContent: 'center', paddingVertical: MARGIN_H, paddingHorizontal: 3 * MARGIN_H },
});
