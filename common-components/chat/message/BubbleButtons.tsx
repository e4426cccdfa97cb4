import { StyleSheet, View } from 'react-native';
import { ChatTopicPickerButton } from 'common-components/chat/topics/ChatTopicPickerButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { AntDesign } from 'common-components/icons/iconSets';
import { noteColor, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { Touchable } from 'common-components/touch/Touchable';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { isShared } from 'zelto-app-base/chat/messages/model/status';
import { messageLabels } from 'zelto-app-base/strings/chat';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';

// they stand close to each other and to the bubble: there is room above, below and after them alone
const HIT_SLOP_FIRST = { top: 8, bottom: 8 };
const HIT_SLOP_LAST = { ...HIT_SLOP_FIRST, right: 16 };

/** Beside a bubble: what gives the message a topic, and what makes it a reply to the one above it. */
export function BubbleButtons(props: ChatMessageBubbleProps) {
  const { id, conversationId, conversationType, status, repliedThreadId, topicInfo } = props;
  if (!isShared(status)) return null;
  const hasPicker = !props.topicHidden && !props.topicPickerHidden && !topicInfo && !isRooms(conversationType);
  const hasMerging = !props.mergeThreadButtonHidden && !repliedThreadId;
  return (
    <View style={styles.buttons}>
      {hasPicker && conversationId ? (
        <ChatTopicPickerButton
          conversationId={conversationId}
          hitSlop={hasMerging ? HIT_SLOP_FIRST : HIT_SLOP_LAST}
          style={styles.button}
          onPickTopic={props.onChangeTopic}
        >
          <AppIcon name="create-tags" size={20} color={noteColor(TEXT_BLACK_HINT_DISABLE)} />
        </ChatTopicPickerButton>
      ) : null}
      {hasMerging ? (
        <Touchable
          accessibilityLabel={messageLabels.mergeThread}
          data={id}
          hitSlop={HIT_SLOP_LAST}
          style={styles.button}
          onPress={props.onMergeThreadButtonPress}
        >
          <AntDesign name="indent-right" size={20} color={noteColor(TEXT_BLACK_HINT_DISABLE)} />
        </Touchable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', alignItems: 'center' },
  button: { alignItems: 'center', justifyContent: 'center', width: 28, height: 28 },
});
