import { identity } from 'es-toolkit';
import { useCallback, useEffect, useEffectEvent, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { FULL_FLEX } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import type { RootState } from 'zelto-app-base/store/types';
import { ConversationRow, ROW_HEIGHT } from './ConversationRow';
import type { ListType } from './model/listing';
import { selectConversationIds } from './selectors';

export interface ConversationListProps {
  type: ListType;
  ListEmptyComponent?: ReactNode;
  ListFooterComponent?: ReactNode;
  /** Told at first, and whenever there are more or fewer rows. */
  onChangeItemSize?(count: number): void;
  style?: StyleProp<ViewStyle>;
}

/** The user's private conversations and groups, or the requests of strangers, the latest first. */
export function ConversationList({ type, style, onChangeItemSize, ...rest }: ConversationListProps) {
  const ids = useSelector((state: RootState) => selectConversationIds(state, type));
  const reportCount = useEffectEvent((count: number) => onChangeItemSize?.(count));
  useEffect(() => reportCount(ids.length), [ids.length]);

  const openChat = useOperation('openChat');
  const open = useCallback((conversationId: string) => void openChat({ conversationId }), [openChat]);
  const renderRow = useCallback((id: string) => <ConversationRow id={id} activeOpacity={0.7} onPress={open} />, [open]);
  return (
    <View style={[FULL_FLEX, style]}>
      <List
        data={ids}
        keyOf={identity}
        renderItem={renderRow}
        estimatedItemSize={ROW_HEIGHT}
        rowsAhead={ROWS_AHEAD}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={ids.length === 0 && styles.empty}
        {...rest}
      />
    </View>
  );
}

/** About the height of a screen. */
const ROWS_AHEAD = 8;

const styles = StyleSheet.create({ empty: { flexGrow: 1, justifyContent: 'center' } });
