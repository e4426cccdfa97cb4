/*
 * Decides which small buttons stand beside a chat message, draws them, and reserves their width
 * while they are not drawn yet. buttonsOf holds the conditions; roomForButtons turns its answer
 * into a margin, and BubbleButtons turns the same answer into elements. The two results must stay
 * equally wide, or the message changes its width when the real buttons replace the margin.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { ChatTopicPickerButton } from 'common-components/chat/topics/ChatTopicPickerButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { AntDesign } from 'common-components/icons/iconSets';
import { noteColor, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { madeOnce } from 'platform/styles';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { isShared } from 'zelto-app-base/chat/messages/model/status';
import { messageLabels } from 'zelto-app-base/strings/chat';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';

// the buttons are close together, so their touch areas grow only vertically
const HIT_SLOP_FIRST = { top: 8, bottom: 8 };
/**
 * The last button has no neighbour on its right, so its touch area also grows there. The topic
 * button gets this one when the merge button is absent.
 */
const HIT_SLOP_LAST = { ...HIT_SLOP_FIRST, right: 16 };

const GAP = MARGIN_H / 2;
const BUTTON_SIZE = 28;

type Buttoned = Pick<
  ChatMessageBubbleProps,
  | 'conversationId'
  | 'conversationType'
  | 'status'
  | 'repliedThreadId'
  | 'topicInfo'
  | 'topicHidden'
  | 'topicPickerHidden'
  | 'mergeThreadButtonHidden'
>;

function buttonsOf({ conversationId, conversationType, status, repliedThreadId, topicInfo, ...hidden }: Buttoned) {
  // undefined means no row at all, unlike an object without buttons, for which an empty row with
  // its left gap is still drawn.
  if (!isShared(status)) return undefined;
  const isTopical = !hidden.topicHidden && !hidden.topicPickerHidden && !topicInfo && !isRooms(conversationType);
  // hasPicker is the conversation id or a falsy value, not a plain boolean, so a message without a
  // conversation gets no topic button.
  return { hasPicker: isTopical && conversationId, hasMerging: !hidden.mergeThreadButtonHidden && !repliedThreadId };
}

/** Reserves the space of the buttons before they are drawn. */
export function roomForButtons(props: Buttoned): ViewStyle {
  const buttons = buttonsOf(props);
  const count = [buttons?.hasPicker, buttons?.hasMerging].filter(Boolean).length;
  // Must equal the drawn row: the gap plus 28 per button, so GAP + 56 for both and just GAP for
  // none.
  return madeOnce({ marginRight: buttons ? GAP + count * BUTTON_SIZE : 0 });
}

/** Buttons beside a message: one selects a topic, the other turns the message into a reply to the one above. */
export function BubbleButtons(props: ChatMessageBubbleProps) {
  const { id, conversationId } = props;
  const buttons = buttonsOf(props);
  if (!buttons) return null;
  const { hasPicker, hasMerging } = buttons;
  return (
    <View style={styles.buttons}>
      {hasPicker ? (
        <ChatTopicPickerButton
          conversationId={conversationId!}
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
  buttons: { flexDirection: 'row', alignItems: 'center', marginLeft: GAP },
  button: { alignItems: 'center', justifyContent: 'center', width: BUTTON_SIZE, height: BUTTON_SIZE },
});
