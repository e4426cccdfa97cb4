import type { ReactNode } from 'react';
import { runOperation } from 'common-components/registries';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import type { ThreadPlace } from 'zelto-app-base/chat/messages/model/place';

/** The thread to show in a dialog. */
export interface MessagePreviewRequest extends ThreadPlace {
  /** Whether to mark the messages as seen. */
  sendSeenEnable?: boolean;
}

type TouchSettings = Pick<
  TouchableProps<undefined>,
  | 'hapticFeedbackEnable'
  | 'longPressHapticFeedbackEnable'
  | 'soundEnabled'
  | 'activeOpacity'
  | 'hitSlop'
  | 'accessibilityRole'
  | 'aria-checked'
  | 'style'
>;

interface MessagePreviewTriggerProps extends MessagePreviewRequest, TouchSettings {
  /** Both replace the preview. */
  onPress?(): void;
  onLongPress?(): void;
  children?: ReactNode;
}

/** Opens a preview of a thread without opening its chat. */
export function MessagePreviewTrigger(props: MessagePreviewTriggerProps) {
  const { conversationId, topicId, repliedThreadId, sendSeenEnable = true, onPress, onLongPress, ...touch } = props;
  const preview = () =>
    void runOperation('showMessagePreviewModal', { conversationId, topicId, repliedThreadId, sendSeenEnable });
  return <Touchable {...touch} onPress={onPress ?? preview} onLongPress={onLongPress ?? preview} />;
}
