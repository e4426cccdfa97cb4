import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { type EditedTopic, nativeContext, type TopicRequest } from 'common-components/registries';
import { Touchable } from 'common-components/touch/Touchable';

interface NewTopicButtonProps extends TopicRequest {
  onCreateTopic?(topic: EditedTopic): void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Opens the topic editor when its children are pressed. */
export function NewTopicButton(props: NewTopicButtonProps) {
  const { topicId, conversationId, autoFocus = false, onCreateTopic, style, children } = props;
  async function create() {
    // if the editor can't be loaded, no topic is created
    const topic = await nativeContext.editChatTopic?.({ topicId, conversationId, autoFocus }).catch(() => null);
    if (topic) onCreateTopic?.(topic);
  }
  return (
    <Touchable hitSlop={null} style={style} onPress={create}>
      {children}
    </Touchable>
  );
}
