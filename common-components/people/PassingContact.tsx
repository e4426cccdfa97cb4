import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { useStore } from 'react-redux';
import { BORDER, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { madeOnce } from 'platform/styles';
import { selectShownName } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';

interface PassingRowProps {
  title: string;
  titleStyle?: StyleProp<TextStyle>;
  avatarSize?: number;
  /** Must set the height and margins of the full row. */
  style: StyleProp<ViewStyle>;
}

/** Simplified row with a picture and a title for fast scrolling. */
export function PassingRow({ title, titleStyle, avatarSize = AVATAR_SIZE_MEDIUM, style }: PassingRowProps) {
  const disc = madeOnce({ width: avatarSize, height: avatarSize, borderRadius: avatarSize });
  return (
    <View style={[styles.row, style]}>
      <View style={[styles.picture, disc]} />
      <Text style={[styles.title, titleStyle]}>{title}</Text>
    </View>
  );
}

interface PassingContactProps extends Omit<PassingRowProps, 'title'> {
  id: string;
  /** Fallback if the phone doesn't know the person. */
  name?: string;
}

/** Simplified row of a person for fast scrolling. Reads the name only once. */
export function PassingContact({ id, name, ...row }: PassingContactProps) {
  const { getState } = useStore<RootState>();
  return <PassingRow title={selectShownName(getState(), id, name)} {...row} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H },
  picture: { borderWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  // clipped only by the list, because each text with its own clipping needs a separate layer
  title: { ...FLATTEN_STYLES.subtitle1Text, flex: 1, color: TEXT_BLACK_PRIMARY, whiteSpace: 'nowrap' },
});
