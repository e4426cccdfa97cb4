import type { ReactNode } from 'react';
import type { Insets, StyleProp, ViewStyle } from 'react-native';
import { nativeContext } from 'common-components/registries';
import { Touchable } from 'common-components/touch/Touchable';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface ChatTopicPickerButtonProps {
  conversationId: string;
  onPickTopic?(topicId: string): void;
  hitSlop?: Insets;
  style?: StyleProp<ViewStyle>;
  /** The icon. */
  children?: ReactNode;
}

/** Makes a button of an icon: it asks for one of the conversation's topics. */
export function ChatTopicPickerButton({ conversationId, onPickTopic, children, ...touch }: ChatTopicPickerButtonProps) {
  async function pick() {
    // a picker that can't be loaded picks nothing
    const topicId = await nativeContext.pickChatTopic?.({ conversationId }).catch(() => null);
    if (topicId) onPickTopic?.(topicId);
  }
  return (
    <Touchable {...touch} accessibilityLabel={commonLabels.selectTopic} onPress={pick}>
      {children}
    </Touchable>
  );
}
