/*
 * Renders one list of conversations, picked by its type, as rows that can be swiped for actions.
 * The list holds only ids, and each row reads its own data from the store. All rows share one
 * SwipeRows object, which is told to close an open row when the user starts to choose
 * conversations. A tap on a row ends in openChat, and text-only placeholders stand in for rows
 * during fast scrolling.
 */
import { identity } from 'es-toolkit';
import { useCallback, useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { FULL_FLEX } from 'common-components/theme/styles';
import { List, SwipeRows } from 'platform/lists';
import { openChat } from 'zelto-app-base/chat/openers';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { ConversationRow, PassingConversation, ROW_HEIGHT } from './ConversationRow';
import type { ListType } from './model/listing';
import { RowWithActions, useRowActions } from './RowActions';
import { isChoosing, selectConversationIds } from './selectors';

interface ListedConversationProps {
  id: string;
  type: ListType;
  rows: SwipeRows;
  onPress(id: string): void;
}

function ListedConversation({ id, type, rows, onPress }: ListedConversationProps) {
  const names = useRowActions(id, type);
  return (
    <RowWithActions id={id} names={names} rows={rows}>
      <ConversationRow id={id} activeOpacity={0.7} onPress={onPress} />
    </RowWithActions>
  );
}

interface ConversationListProps {
  type: ListType;
  ListEmptyComponent?: ReactNode;
  /** Called when mounted and whenever the number of rows changes. */
  onChangeItemSize?(count: number): void;
  style?: StyleProp<ViewStyle>;
}

/** The user's private and group conversations, or the chat requests of strangers, newest first. */
export function ConversationList({ type, ListEmptyComponent, onChangeItemSize, style }: ConversationListProps) {
  const ids = useSelector((state: RootState) => selectConversationIds(state, type));
  // An effect event calls the latest callback without being a dependency. A parent that passes a
  // new function at each render thus doesn't cause another report; only a changed count does.
  const reportCount = useEffectEvent((count: number) => onChangeItemSize?.(count));
  useEffect(() => reportCount(ids.length), [ids.length]);

  // The initializer runs once, so the rows share the same object for as long as the list is
  // mounted. One created in the render would lose track of the open row.
  const [rows] = useState(() => new SwipeRows());
  const areChosen = useSelector(isChoosing);
  useEffect(() => {
    if (areChosen) rows.closeAny();
  }, [areChosen, rows]);

  const dispatch = useDispatch<Dispatch>();
  // Keeps its identity between renders, because ConversationRow is memoized and a new onPress
  // would make it render again.
  const open = useCallback((conversationId: string) => void dispatch(openChat({ conversationId })), [dispatch]);
  const renderRow = useCallback(
    (id: string) => <ListedConversation id={id} type={type} rows={rows} onPress={open} />,
    [type, rows, open],
  );
  return (
    <View style={[FULL_FLEX, style]}>
      <List
        isCounted
        data={ids}
        keyOf={identity}
        renderItem={renderRow}
        renderPassing={renderPassing}
        estimatedItemSize={ROW_HEIGHT}
        rowsAhead={ROWS_AHEAD}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={ids.length === 0 && styles.empty}
        ListEmptyComponent={ListEmptyComponent}
        ListFooterComponent={ids.length ? <View style={styles.footer} /> : null}
      />
    </View>
  );
}

/**
 * Defined outside the component, so that the list gets the same function at each render.
 */
const renderPassing = (id: string) => <PassingConversation id={id} />;

/** Roughly one screen. */
const ROWS_AHEAD = 5;

const styles = StyleSheet.create({
  empty: { flexGrow: 1, justifyContent: 'center' },
  // lets the user scroll the last row out from under the floating button
  footer: { height: 72 },
});
