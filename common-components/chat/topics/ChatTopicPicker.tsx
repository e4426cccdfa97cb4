/*
 * Lists the conversation's topics below a field for a new title. Tapping a topic and creating one
 * both end in onPickTopic, so the caller can't tell them apart. The button for confirming appears
 * only once a title has been entered, and does the same as the keyboard's submit key.
 */
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { useOperation } from 'common-components/registries';
import { BORDER, PRIMARY, PRIMARY_DARK, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BOTTOM_BAR_HEIGHT, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import {
  FLATTEN_STYLES,
  FULL_FLEX,
  FULL_FLEX_WHITE_BACKGROUND,
  NO_OUTLINE,
  TEXT_INPUT_DEFAULT_PROPS,
} from 'common-components/theme/styles';
import { TopicLabel } from 'common-components/topics/TopicLabel';
import { Touchable } from 'common-components/touch/Touchable';
import { useKeyboardHeight } from 'platform/keyboard';
import { ScrollView } from 'platform/lists';
import { isBlank } from 'zelto-app-base/model/text';
import { commonLabels } from 'zelto-app-base/strings/common';
import { useTopicIds } from './useTopicIds';

interface ChatTopicPickerProps {
  conversationId: string;
  /** Whether to focus the field for a new title, even if there are topics to choose from. */
  autoFocus?: boolean;
  placeholderString?: string;
  /**
   * Receives the id of an existing topic or of one that has just been created.
   */
  onPickTopic(topicId: string): void;
}

/** Lets the user choose one of the conversation's topics, or create a new one. */
export function ChatTopicPicker({ conversationId, autoFocus = false, placeholderString, onPickTopic }: ChatTopicPickerProps) {
  // An empty list also focuses the field, whatever autoFocus says, because typing a title is then
  // the only thing to do.
  const topicIds = useTopicIds(conversationId);
  const [title, setTitle] = useState('');
  const [isBusy, setBusy] = useState(false);
  // Decides the space below the button: with the keyboard hidden, the height of the bottom bar is
  // added so that the button stands above it.
  const isKeyboardShown = useKeyboardHeight() > 0;
  const createTopic = useOperation('createTopic');
  // Serves as the field's accessibility label too, so the field keeps a name once text hides the
  // placeholder.
  const placeholder = placeholderString ?? commonLabels.createTopic;
  async function create() {
    // Submitting from the keyboard bypasses the button, which is hidden for a blank title and
    // disabled while busy, so both conditions are tested here. The busy check keeps a second
    // submit from creating the topic twice.
    if (isBlank(title) || isBusy) return;
    setBusy(true);
    // Only a title is sent, unlike in the topic editor, which requires a colour as well.
    const created = await createTopic(conversationId, { title });
    // If no topic comes back, nothing is picked and the typed title stays in the field for another
    // attempt.
    if (created) onPickTopic(created.topicId);
    setBusy(false);
  }
  return (
    <View style={FULL_FLEX_WHITE_BACKGROUND}>
      <ScrollView keyboardShouldPersistTaps="handled" showsVerticalScrollIndicator={false} style={FULL_FLEX}>
        <TextInput
          {...TEXT_INPUT_DEFAULT_PROPS}
          accessibilityLabel={placeholder}
          placeholder={placeholder}
          value={title}
          autoFocus={autoFocus || !topicIds.length}
          returnKeyType="done"
          style={[styles.row, styles.field]}
          onChangeText={setTitle}
          onSubmitEditing={create}
        />
        {topicIds.map((id) => (
          <Touchable key={id} hitSlop={null} style={styles.row} data={id} onPress={onPickTopic}>
            <TopicLabel id={id} reverse />
          </Touchable>
        ))}
      </ScrollView>
      {isBlank(title) ? null : (
        <View style={[styles.bottom, !isKeyboardShown && styles.raised]}>
          <BorderedButton
            text={commonLabels.done}
            textColor="white"
            backgroundColor={PRIMARY}
            borderColor={PRIMARY_DARK}
            disabled={isBusy}
            style={styles.done}
            onPress={create}
          />
        </View>
      )}
    </View>
  );
}

/**
 * The field and the topics share the row style, so the field looks like the first entry of the
 * list. The field's own style is applied after it and adds the text's look.
 */
const styles = StyleSheet.create({
  row: {
    justifyContent: 'center',
    minHeight: 48,
    paddingHorizontal: MARGIN_H_MEDIUM,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
  },
  field: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_PRIMARY, ...NO_OUTLINE },
  bottom: { alignItems: 'center', paddingVertical: MARGIN_V },
  raised: { paddingBottom: MARGIN_V + BOTTOM_BAR_HEIGHT },
  done: { minWidth: 120, minHeight: 44 },
});
