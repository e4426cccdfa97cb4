import { StyleSheet, View } from 'react-native';
import { AntDesign } from 'common-components/icons/iconSets';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { Touchable } from 'common-components/touch/Touchable';
import { messageLabels } from 'zelto-app-base/strings/chat';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';

/** What a message can be given beside its bubble: a place in the thread above it. */
export function BubbleButtons({ id, repliedThreadId, mergeThreadButtonHidden, onMergeThreadButtonPress }: ChatMessageBubbleProps) {
  if (mergeThreadButtonHidden || repliedThreadId || !onMergeThreadButtonPress) return null;
  return (
    <View style={styles.buttons}>
      <Touchable accessibilityLabel={messageLabels.mergeThread} data={id} hitSlop={12} onPress={onMergeThreadButtonPress}>
        <AntDesign name="indent-right" size={20} color={TEXT_BLACK_HINT_DISABLE} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', alignItems: 'center' } });
