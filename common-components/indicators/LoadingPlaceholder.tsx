import { memo } from 'react';
import { ActivityIndicator, View, type StyleProp, type ViewStyle } from 'react-native';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';

export const LoadingPlaceholder = memo(function LoadingPlaceholder({ style }: { style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[style, CENTER_ALL_CONTAINER]}>
      <ActivityIndicator size="small" color={TEXT_BLACK_SECONDARY} />
    </View>
  );
});
