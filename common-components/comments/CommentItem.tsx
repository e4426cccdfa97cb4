import { memo, useEffect, useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { useOperation } from 'common-components/registries';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { measure, type Measured } from 'platform/layout';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

export interface CommentItemHandle {
  /** Nothing while the comment isn't drawn. */
  measure(): Promise<Measured | undefined>;
}

export interface CommentItemProps {
  id: string;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<CommentItemHandle>;
}

function DrawnComment({ comment, style, ref }: Omit<CommentItemProps, 'id'> & { comment: CommentInfo }) {
  const { owner, message, createdTimeMs } = comment;
  const token = useSelector(selectToken);
  const row = useRef<View>(null);
  useImperativeHandle(ref, () => ({ measure: () => measure(row.current) }), []);
  return (
    <View ref={row} style={[styles.row, style]}>
      <UserAvatar userId={owner?.id} token={token} changeKey={owner?.revision} />
      <View style={styles.bubble}>
        <UserName userId={owner?.id} name={owner?.name} numberOfLines={2} style={styles.name} />
        <TimeText time={createdTimeMs} />
        {isBlank(message) ? null : <RichContentText content={message?.trim()} />}
      </View>
    </View>
  );
}

/** One comment. Asks for it when it isn't there. */
export const CommentItem = memo(function CommentItem({ id, ...props }: CommentItemProps) {
  const comment = useSelector((state: RootState) => selectCommentInfos(state)?.get(id));
  const getCommentInfos = useOperation('getCommentInfos');
  const isMissing = !comment;
  useEffect(() => {
    if (isMissing) void getCommentInfos([id]);
  }, [isMissing, id, getCommentInfos]);
  return isValidCommentInfo(comment) ? <DrawnComment comment={comment!} {...props} /> : null;
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: MARGIN_H },
  bubble: {
    flexShrink: 1,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: 'white',
    ...FLATTEN_STYLES.shadow5,
  },
  name: { ...FLATTEN_STYLES.subtitle2Text, ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_PRIMARY },
});
