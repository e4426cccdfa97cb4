import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';

export const LoadingPlaceholder = memo(function LoadingPlaceholder({ style }: { style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[styles.place, style, CENTER_ALL_CONTAINER]}>
      <ActivityIndicator size="small" color={TEXT_BLACK_SECONDARY} />
    </View>
  );
});

const styles = StyleSheet.create({
  // animate only when visible, because an animation at the end of a long list would keep the phone busy
  place: { contentVisibility: 'auto', containIntrinsicSize: 'auto 20px' },
});
