import type { ReactNode } from 'react';
import type { Insets, StyleProp, ViewStyle } from 'react-native';
import { nativeContext } from 'common-components/registries';
import { Touchable } from 'common-components/touch/Touchable';
import { commonLabels } from 'zelto-app-base/strings/common';

interface ChatTopicPickerButtonProps {
  conversationId: string;
  onPickTopic?(topicId: string): void;
  hitSlop?: Insets;
  style?: StyleProp<ViewStyle>;
  /** The icon. */
  children?: ReactNode;
}

/** Button that lets the user choose one of the conversation's topics. */
export function ChatTopicPickerButton({ conversationId, onPickTopic, children, ...touch }: ChatTopicPickerButtonProps) {
  async function pick() {
    // if the picker can't be loaded, no topic is picked
    const topicId = await nativeContext.pickChatTopic?.({ conversationId }).catch(() => null);
    if (topicId) onPickTopic?.(topicId);
  }
  return (
    <Touchable {...touch} accessibilityLabel={commonLabels.selectTopic} onPress={pick}>
      {children}
    </Touchable>
  );
}
