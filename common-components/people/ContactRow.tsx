import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { UserAvatar } from './UserAvatar';
import { UserName } from './UserName';

export interface ContactRowProps {
  id: string;
  style?: StyleProp<ViewStyle>;
  nameStyle?: StyleProp<TextStyle>;
  avatarSize?: number;
  avatarHidden?: boolean;
  renderAbove?(): ReactNode;
  renderBelow?(row: { id: string }): ReactNode;
  /** Makes the avatar a button of its own. */
  onAvatarPress?(userId: string | undefined): void;
  disabled?: boolean;
  /** Opens the user's page without one. */
  onPress?(id: string): void;
  children?: ReactNode;
}

export function ContactRow({
  id,
  style,
  nameStyle = styles.name,
  avatarSize = AVATAR_SIZE_MEDIUM,
  avatarHidden = false,
  renderAbove,
  renderBelow,
  onAvatarPress,
  disabled = true,
  onPress,
  children,
}: ContactRowProps) {
  const token = useSelector(selectToken);
  const changeKey = useSelector(
    (state: RootState) => selectContacts(state)?.get(id)?.revision ?? state.mediaState.avatarChangeKey,
  );
  const openUserPage = useOperation('openUserPage');

  const avatar = avatarHidden ? null : (
    <UserAvatar userId={id} token={token} size={avatarSize} changeKey={String(changeKey)} onPress={onAvatarPress} />
  );
  const names = (
    <View style={[styles.nameColumn, !avatarHidden && { marginLeft: Math.min(MARGIN_H, avatarSize / 3) }]}>
      {renderAbove?.()}
      <UserName userId={id} numberOfLines={1} style={nameStyle} disabled />
      {renderBelow?.({ id })}
    </View>
  );
  if (disabled) {
    return (
      <View style={[styles.row, style]}>
        {avatar}
        {names}
        {children}
      </View>
    );
  }

  const press = onPress ?? ((pressed: string) => openUserPage({ id: pressed }));
  if (!children && !onAvatarPress) {
    return (
      <Touchable style={[styles.row, style]} hitSlop={null} data={id} onPress={press}>
        {avatar}
        {names}
      </Touchable>
    );
  }
  // screen readers find no button in a button: other ones stand beside it
  return (
    <View style={[styles.row, style]}>
      {onAvatarPress ? avatar : null}
      <Touchable style={styles.rest} data={id} onPress={press}>
        {onAvatarPress ? null : avatar}
        {names}
      </Touchable>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  rest: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  nameColumn: { flex: 1, alignSelf: 'stretch', justifyContent: 'center' },
  name: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_PRIMARY },
});
