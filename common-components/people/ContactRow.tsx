/*
 * Lays out a person's row: picture, name with optional content above or below it, and children
 * such as buttons at the end. The store supplies the token and change key for the picture, and
 * UserAvatar and UserName get the id. The picture and name pieces are built first, then one of
 * three layouts is chosen: a plain view, one button for the whole row, or a button beside other
 * buttons. Rows are disabled by default, so a caller that passes onPress must also pass
 * disabled={false}.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { madeOnce } from 'platform/styles';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { UserAvatar } from './UserAvatar';
import { UserName } from './UserName';

interface ContactRowProps {
  id: string;
  /** Fallback if the phone doesn't know the person. */
  name?: string;
  style?: StyleProp<ViewStyle>;
  nameStyle?: StyleProp<TextStyle>;
  nameNumberOfLines?: number;
  avatarSize?: number;
  avatarHidden?: boolean;
  /** Shown on the lower right corner of the picture. */
  avatarBadge?: ReactNode;
  renderAbove?(): ReactNode;
  renderBelow?(row: { id: string }): ReactNode;
  /** If given, the picture is a separate button. */
  onAvatarPress?(userId: string | undefined): void;
  disabled?: boolean;
  /** By default opens the person's page. */
  onPress?(id: string): void;
  children?: ReactNode;
}

/**
 * Builds a new object on each call, so it has to be compared with shallowEqual; otherwise each
 * store change would redraw each row. The contact's own revision wins, and the shared
 * avatarChangeKey steps in when the contact or its revision is missing.
 */
const selectPicture = (state: RootState, id: string) => ({
  token: selectToken(state),
  changeKey: String(selectContacts(state)?.get(id)?.revision ?? state.mediaState.avatarChangeKey),
});

export function ContactRow({
  id,
  name,
  style,
  nameStyle = styles.name,
  nameNumberOfLines = 1,
  avatarSize = AVATAR_SIZE_MEDIUM,
  avatarHidden = false,
  avatarBadge,
  renderAbove,
  renderBelow,
  onAvatarPress,
  disabled = true,
  onPress,
  children,
}: ContactRowProps) {
  const picture = useSelector((state: RootState) => selectPicture(state, id), shallowEqual);
  const openUserPage = useOperation('openUserPage');

  // Null when hidden, which also drops the badge, as the badge is placed relative to the picture.
  let avatar = avatarHidden ? null : <UserAvatar {...picture} userId={id} size={avatarSize} onPress={onAvatarPress} />;
  if (avatar && avatarBadge) {
    avatar = (
      <View>
        {avatar}
        <View style={styles.badge}>{avatarBadge}</View>
      </View>
    );
  }
  // The gap shrinks with small pictures: a size of 24 allows at most 8, however large MARGIN_H is.
  // Without a picture this is false, which React Native skips in a style array.
  const besideAvatar = !avatarHidden && madeOnce({ marginLeft: Math.min(MARGIN_H, avatarSize / 3) });
  const isNameAlone = !renderAbove && !renderBelow;
  let names = (
    <UserName
      userId={id}
      name={name}
      numberOfLines={nameNumberOfLines}
      style={isNameAlone ? [nameStyle, FULL_FLEX, besideAvatar] : nameStyle}
      disabled
    />
  );
  // The column takes over the gap and the flexible width here, so the name inside must not have
  // them as well.
  if (!isNameAlone) {
    names = (
      <View style={[styles.nameColumn, besideAvatar]}>
        {renderAbove?.()}
        {names}
        {renderBelow?.({ id })}
      </View>
    );
  }
  // The basis counts the picture only if it lies in the same box as the name. With a size of 40
  // that is 96 + 40 = 136, but 96 if the picture is hidden or a separate button. It decides when
  // children wrap, provided that the caller's style sets flexWrap, as the row itself doesn't.
  const rest = [styles.rest, madeOnce({ flexBasis: LEAST_NAME_WIDTH + (avatarHidden || onAvatarPress ? 0 : avatarSize) })];
  if (disabled) {
    const person = (
      <>
        {avatar}
        {names}
      </>
    );
    return (
      <View style={[styles.row, style]}>
        {children ? <View style={rest}>{person}</View> : person}
        {children}
      </View>
    );
  }

  const press = onPress ?? ((pressed: string) => void openUserPage({ id: pressed }));
  // Nothing else in the row can be pressed here, so the row itself becomes the button and the
  // caller's style, including its padding, belongs to the pressable area.
  if (!children && !onAvatarPress) {
    return (
      <Touchable style={[styles.row, style]} hitSlop={null} data={id} onPress={press}>
        {avatar}
        {names}
      </Touchable>
    );
  }
  // screen readers ignore buttons inside a button, so other buttons are placed beside it
  return (
    <View style={[styles.row, style]}>
      {onAvatarPress ? avatar : null}
      <Touchable style={rest} data={id} onPress={press}>
        {onAvatarPress ? null : avatar}
        {names}
      </Touchable>
      {children}
    </View>
  );
}

/** With less space, the content beside the name moves below it. */
const LEAST_NAME_WIDTH = 96;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  rest: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  badge: { position: 'absolute', right: 0, bottom: 0 },
  nameColumn: { flex: 1, alignSelf: 'stretch', justifyContent: 'center' },
  name: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_PRIMARY },
});
