/*
 * Draws the user's avatar beside something that looks like a text field but takes no input. A
 * press reports the message id to the caller and then asks for the row to be scrolled into view,
 * while the actual writing happens elsewhere. While the user is writing a reply to this very
 * message, the field gives way to a note that cannot be pressed. A second, much lighter component
 * imitates the same field with a single text and shares its measurements and styles.
 */
import { type Ref, useRef } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { scrollIntoView, type OffsetFrame } from 'common-components/chat/offsetFrame';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { BORDER, noteColor } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, MARGIN_H, PADDING_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import { commonHints, commonSentences } from 'zelto-app-base/strings/common';

interface FakeReplyInputProps {
  /** The message that a reply written here belongs to. */
  messageId: string;
  /** Whether the reply in the composer belongs to this message, and whether the user is typing it. */
  isFocused?: boolean;
  /**
   * Has an effect only together with isFocused, so typing a reply to another message leaves this
   * field as it is.
   */
  isReplying?: boolean;
  onReplyButtonPress?(messageId: string): void;
  /**
   * Receives the frame worked out for the scrolling, so the owner of the list can move its
   * content.
   */
  onAdjustOffset?(frame: OffsetFrame): void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<View>;
}

/** Looks like an empty text field below a message. A press moves to the composer. */
export function FakeReplyInput(props: FakeReplyInputProps) {
  const { messageId, isFocused = false, isReplying = false, onReplyButtonPress, onAdjustOffset, style, ref } = props;
  const userId = useSelector(selectUserId);
  const token = useSelector(selectToken);
  // Separate from the caller's ref, which goes to the outer view. Scrolling needs the row itself,
  // without any padding that the caller's style adds around it.
  const frame = useRef<View>(null);

  // The caller is told first, so the composer can already turn to this message when the scrolling
  // starts. Both callbacks are optional, and nothing waits for the scrolling to finish.
  function press() {
    onReplyButtonPress?.(messageId);
    void scrollIntoView(frame.current, onAdjustOffset);
  }
  // Both flags must be set for the note. It keeps the shape of the field, so the row does not
  // change its height when the two are exchanged.
  return (
    <View ref={ref} style={style}>
      <View ref={frame} style={styles.row}>
        <UserAvatar userId={userId} token={token} size={AVATAR_SIZE} />
        {isFocused && isReplying ? (
          <View style={styles.pill}>
            <Text style={[styles.writing, ONE_LINE_TEXT]} numberOfLines={1}>
              {commonSentences.isReplying}...
            </Text>
          </View>
        ) : (
          <Touchable hitSlop={PILL_HIT_SLOP} style={[styles.pill, styles.empty]} onPress={press}>
            <Text style={[styles.hint, ONE_LINE_TEXT]} numberOfLines={1}>
              {commonHints.writeYourReply}
            </Text>
          </Touchable>
        )}
      </View>
    </View>
  );
}

/** Simplified version for fast scrolling. */
export const PassingReplyInput = () => (
  <Text style={[styles.hint, styles.empty, styles.passing, ONE_LINE_TEXT]}>{commonHints.writeYourReply}</Text>
);

/**
 * Shared by the real field and its simplified version. If the two differed in height, rows would
 * jump when one replaces the other.
 */
const HEIGHT = 32;
/**
 * The simplified version has no avatar but is indented by this size plus the gap, so its border
 * begins where that of the real field does.
 */
const AVATAR_SIZE = 26;
/** Limited at the top, because the message's buttons are directly above. */
const PILL_HIT_SLOP = { bottom: 12, left: 8, right: 8 };

/**
 * The simplified field is a bare text, which cannot centre its content as the real field does. A
 * line height of 30 in a box of 32 puts the line in the middle and leaves room for the border.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: MARGIN_H },
  pill: {
    flex: 1,
    justifyContent: 'center',
    height: HEIGHT,
    minWidth: DeviceInfo.screenWidth / 2,
    paddingHorizontal: 1.5 * PADDING_H,
  },
  empty: { borderWidth: StyleSheet.hairlineWidth, borderColor: BORDER, borderRadius: BORDER_RADIUS_HUGE },
  writing: { ...FLATTEN_STYLES.italic2Text, color: noteColor() },
  passing: {
    height: HEIGHT,
    lineHeight: HEIGHT - 2,
    marginLeft: AVATAR_SIZE + MARGIN_H,
    paddingHorizontal: 1.5 * PADDING_H,
  },
  hint: { ...FLATTEN_STYLES.body2Text, color: noteColor() },
});
