/*
 * Draws a small pill at the right edge of a chat, whose one button depends on the scroll position.
 * The owner of the message list reports that position through the ref handle, and since the state
 * lives here, a change renders this component again without involving its parent. Away from the
 * bottom, the button calls onPress. At the bottom, it leads a room's managers to the requests, and
 * in other conversations it offers a topic picker that opens the thread of the picked topic.
 */
import { useImperativeHandle, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { RequestListButton } from 'common-components/chat/requests/RequestListButton';
import { ChatTopicPickerButton } from 'common-components/chat/topics/ChatTopicPickerButton';
import { useChatLooks } from 'common-components/composer/useChatTarget';
import { AppIcon } from 'common-components/icons/AppIcon';
import { AntDesign } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { BLACK_50 } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { isRoomManager } from 'zelto-app-base/chat/conversations/selectors';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import { spokenLabels } from 'zelto-app-base/strings/common';

export interface FloatingIndicatorHandle {
  /** Whether the newest messages are on screen. */
  setReachBottom(reachBottom: boolean): void;
}

interface FloatingIndicatorProps {
  conversationId: string;
  conversationType?: ConversationType;
  topicId?: string;
  /** Whether it is drawn on top of a picture. */
  transparentMode: boolean;
  /** Scrolls to the newest messages. */
  onPress(): void;
  ref: Ref<FloatingIndicatorHandle>;
}

const ICON_SIZE = 16;

/**
 * While the user reads older messages, scrolls back to the newest. Otherwise leads to the topics or requests of the
 * conversation.
 */
export function FloatingIndicator(props: FloatingIndicatorProps) {
  const { conversationId, conversationType, topicId, transparentMode, onPress, ref } = props;
  // Starts as true, so until the owner reports otherwise the pill offers topics or requests, not
  // the scroll button.
  const [reachBottom, setReachBottom] = useState(true);
  // React keeps a state setter the same for the component's whole life, so the handle can be built
  // once, without dependencies.
  useImperativeHandle(ref, () => ({ setReachBottom }), []);
  const { tintColor } = useChatLooks(conversationId, topicId, transparentMode ? { tintColor: 'white' } : undefined).theme;
  const isManager = useSelector((state: RootState) => isRoomManager(state, conversationId));
  const openChatThread = useOperation('openChatThread');

  let content = (
    <Touchable accessibilityLabel={spokenLabels.newestMessages} style={styles.button} onPress={onPress}>
      <AntDesign name="downcircleo" size={ICON_SIZE} color={tintColor} />
    </Touchable>
  );
  if (reachBottom && isRooms(conversationType)) {
    // Leaves out the whole pill, border included. Members who don't manage the room still get the
    // scroll button, because this branch needs reachBottom. The return must stay below the hooks,
    // which React expects in the same order on each render.
    if (!isManager) return null;
    content = <RequestListButton id={conversationId} size={ICON_SIZE} tintColor={tintColor} hideIfNoRequest={false} />;
  } else if (reachBottom) {
    content = (
      <ChatTopicPickerButton
        conversationId={conversationId}
        style={styles.button}
        onPickTopic={(pickedId) => void openChatThread({ conversationId, topicId: pickedId })}
      >
        <AppIcon name="list" size={ICON_SIZE} color={tintColor} />
      </ChatTopicPickerButton>
    );
  }
  // The clear style comes last so that its background replaces the white of the pill. When
  // transparentMode is false, the entry is false too, and React Native skips it.
  return <View style={[styles.pill, { borderColor: tintColor }, transparentMode && styles.clear]}>{content}</View>;
}

/**
 * With no right border and only the left corners rounded, the pill looks attached to the screen's
 * edge.
 */
const styles = StyleSheet.create({
  pill: {
    position: 'absolute',
    right: 0,
    bottom: MARGIN_V,
    borderWidth: StyleSheet.hairlineWidth,
    borderRightWidth: 0,
    borderTopLeftRadius: BORDER_RADIUS_HUGE,
    borderBottomLeftRadius: BORDER_RADIUS_HUGE,
    backgroundColor: 'white',
  },
  clear: { backgroundColor: BLACK_50 },
  button: { ...FLATTEN_STYLES.centerAllContainer, minWidth: 48, minHeight: 32 },
});
