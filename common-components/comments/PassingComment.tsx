/*
 * Decides whether a comment can be drawn in simplified form, and draws it. `selectWords` returns
 * the comment or undefined, and its result is what `PassingComment` takes. The drawing reuses
 * `commentStyles` and fills the places of the picture and the buttons with empty space, so that
 * the height stays equal to that of the full comment.
 */
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useStore } from 'react-redux';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BORDER } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, AVATAR_SIZE_SMALL, MARGIN_H } from 'common-components/theme/dimensions';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import { deviceToString } from 'zelto-app-base/model/device';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectShownName } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { getTimeAgoString } from 'zelto-app-base/strings/relativeTime';
import type { CommentItemProps } from './CommentItem';
import { ACTIONS_HEIGHT, BUBBLE_GAP, CHAT_BUTTON_SIZE, commentStyles } from './commentStyles';

/**
 * Returns the comment if it has only text, author and time. Others have no simplified version, because their height
 * isn't known in advance.
 */
export function selectWords(state: RootState, id: string): CommentInfo | undefined {
  const comment = selectCommentInfos(state)?.get(id);
  const { attachments, createdTimeMs, owner, editorChoice, message } = comment ?? {};
  // A missing time, or one of 0, rules the comment out, as does a blank message. An anonymous
  // owner passes only if the comment also has `editorChoice`.
  if (!owner || !createdTimeMs || attachments?.length || isBlank(message) || (owner.anonymous && !editorChoice)) return undefined;
  const contact = selectContacts(state)?.get(owner.id);
  // Either flag on the contact is enough to reject the comment. An owner without a contact entry
  // passes.
  return contact?.blocking || contact?.blocked ? undefined : comment;
}

interface PassingCommentProps extends Pick<CommentItemProps, 'isHighlighted' | 'nested' | 'leftBubbleStyle' | 'style'> {
  /** Result of `selectWords`. */
  comment: CommentInfo;
}

/** Simplified version of a comment for fast scrolling, with exactly the same height. */
export function PassingComment({ comment, isHighlighted, nested, leftBubbleStyle, style }: PassingCommentProps) {
  // Reads the store once per render instead of subscribing, so a store change alone doesn't redraw
  // the row. Names and times are as fresh as the last render.
  const state = useStore<RootState>().getState();
  const { owner, message, createdTimeMs, device } = comment;
  const deviceName = deviceToString(device);
  // Narrows the name and time by the button's width plus a margin. This decides whether a long
  // name wraps to a second line, and so affects the height. The user's own comments, and those
  // without an owner id, use the full width.
  const besideButton = owner?.id && owner.id !== selectUserId(state) && styles.besideButton;
  return (
    <View style={[commentStyles.row, isHighlighted && commentStyles.highlighted, style]}>
      <View style={nested ? styles.smallPicture : styles.picture} />
      <View style={[commentStyles.bubble, leftBubbleStyle, styles.bubble]}>
        <Text numberOfLines={2} style={[commentStyles.name, besideButton]}>
          {selectShownName(state, owner?.id, owner?.name)}
        </Text>
        <Text numberOfLines={1} style={[commentStyles.time, besideButton]}>
          {getTimeAgoString(createdTimeMs)}
          {deviceName ? ` · ${toInlineText(deviceName)}` : null}
        </Text>
        <RichContentText disabled content={message?.trim()} style={commentStyles.text} placeStyle={styles.text} />
      </View>
    </View>
  );
}

/**
 * An empty circle with the given diameter. It keeps the width beside the bubble taken, so the text
 * wraps at the same places as it would next to a picture.
 */
const pictureOf = (size: number): ViewStyle => {
  return { width: size, height: size, borderRadius: size, borderWidth: StyleSheet.hairlineWidth, borderColor: BORDER };
};

/**
 * The bubble's bottom margin of ACTIONS_HEIGHT, 28, takes the place of the line with buttons that
 * isn't drawn here.
 */
const styles = StyleSheet.create({
  picture: pictureOf(AVATAR_SIZE_MEDIUM),
  smallPicture: pictureOf(AVATAR_SIZE_SMALL),
  bubble: { flexShrink: 1, marginBottom: ACTIONS_HEIGHT },
  besideButton: { marginRight: CHAT_BUTTON_SIZE + MARGIN_H },
  text: { marginTop: BUBBLE_GAP },
});
