/*
 * Shows rooms as tiles in a sectioned, scrollable grid and lets the user enter one by pressing its
 * tile. The ids of the rooms in the store are cut into rows of as many tiles as there are columns,
 * so one list item is one row. A press goes through a lock that admits one join at a time, with a
 * spinner over the grid until the join ends or its patience runs out. Tiles receive only an id and
 * look up the room themselves. Pulling down loads the rooms again.
 */
import { chunk, range } from 'es-toolkit';
import { OrderedSet } from 'immutable';
import { useCallback, useEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { usePull } from 'common-components/indicators/usePull';
import { useOperation } from 'common-components/registries';
import { BLACK_50, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { useColumns } from 'common-components/theme/useColumns';
import { SectionList } from 'platform/lists';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { REFRESH_TIMEOUT } from 'zelto-app-base/model/appConstants';
import { CONVERSATION_CATEGORY_SYSTEMS, CONVERSATION_CATEGORY_USERS, TIME_SEC } from 'zelto-app-base/model/domain';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { selectRoomState } from 'zelto-app-base/rooms/selectors';
import { commonLabels } from 'zelto-app-base/strings/common';
import { RoomTile } from './RoomTile';

interface RoomGridProps {
  /** Called after the user has entered a room. */
  onJoinRoom(room: ConversationWire): void;
  showsVerticalScrollIndicator?: boolean;
  /** Shown while there are no rooms. */
  ListEmptyComponent?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

interface Section {
  key: string;
  title: string;
  /** Ids of the rooms, row by row. */
  data: string[][];
}

const TILE_SIZE = 190;
const LEAST_COLUMNS = 2;

/** Rooms that the user has joined are listed first, and also in their own section. */
function useSections(columns: number): Section[] {
  const conversations = useSelector(selectConversations);
  const rooms = useSelector(selectRoomState);
  return useMemo(() => {
    const users = rooms?.[CONVERSATION_CATEGORY_USERS] ?? OrderedSet<string>();
    const systems = rooms?.[CONVERSATION_CATEGORY_SYSTEMS] ?? OrderedSet<string>();
    // An id without a conversation gives an empty object here, so it counts as not attended
    // instead of throwing.
    const isAttended = (id: string) => {
      const { conversationType, attending } = conversations?.get(id) ?? {};
      return Boolean(isRooms(conversationType) && attending);
    };
    // Leaves out ids whose conversation isn't in the store, then cuts the rest into rows: five ids
    // at two columns give rows of 2, 2 and 1.
    const list = (key: string, title: string, ids: OrderedSet<string>): Section => ({
      key,
      title,
      data: chunk(
        [...ids].filter((id) => conversations?.has(id)),
        columns,
      ),
    });
    // The union is a set, so a room found in several sources appears once in the first section,
    // with system rooms leading. The keys of all conversations add joined rooms that neither
    // category lists. Sections without rows are removed, so no title stands alone and an empty
    // array means that there is nothing to show.
    return [
      list('attended', commonLabels.participating, systems.union(users, conversations?.keys() ?? []).filter(isAttended)),
      list('users', commonLabels.userRooms, users),
      list('systems', commonLabels.systemRooms, systems),
    ].filter(({ data }) => data.length);
  }, [conversations, rooms, columns]);
}

/** How long a room that is slow to open blocks presses on others, in ms. */
const JOIN_PATIENCE = 10 * TIME_SEC;

/** Joins one room at a time. A room that takes longer still opens once the user is admitted. */
function useJoining(onJoinRoom: RoomGridProps['onJoinRoom']) {
  const joinRoom = useOperation('joinRoom');
  const [isWaiting, setWaiting] = useState(false);
  // Doubles as the lock: it is set while a join blocks others. A ref changes at once, whereas a
  // second press before the next render would still see the old state.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const join = useCallback(
    async (roomId: string) => {
      if (timer.current !== undefined) return;
      function end() {
        clearTimeout(own);
        // A join that outlived its patience may finish while a later one is waiting. If room A
        // times out, B is pressed and A then resolves, the timer is B's, so A must leave B's lock
        // and spinner alone.
        if (timer.current !== own) return;
        timer.current = undefined;
        setWaiting(false);
      }
      const own = setTimeout(end, JOIN_PATIENCE);
      timer.current = own;
      setWaiting(true);
      const room = await joinRoom({ roomId });
      end();
      if (room) onJoinRoom(room);
    },
    [joinRoom, onJoinRoom],
  );
  return { isWaiting, join };
}

const drawTitle = ({ title }: Section) => (
  <Text role="heading" style={styles.title}>
    {title}
  </Text>
);

/** All rooms that the user can enter. */
export function RoomGrid({ onJoinRoom, showsVerticalScrollIndicator = false, ListEmptyComponent, style }: RoomGridProps) {
  const { columns, onLayout } = useColumns(TILE_SIZE, LEAST_COLUMNS);
  const sections = useSections(columns);
  const { isWaiting, join } = useJoining(onJoinRoom);
  const loadRooms = useOperation('loadRooms');
  const refresh = useCallback(
    async (onDone: () => void) => {
      if (await loadRooms()) onDone();
    },
    [loadRooms],
  );
  const { isRefreshing, pull } = usePull(refresh, { patience: REFRESH_TIMEOUT, hapticFeedbackEnable: false });
  // Empty cells fill up a short row so that its tiles stay as wide as the others: one id at three
  // columns gets two of them. The rows were cut with the same column count, so the difference is
  // never negative.
  const drawRooms = useCallback(
    (ids: string[]) => (
      <View style={styles.row}>
        {ids.map((id) => (
          <View key={id} role="listitem" style={FULL_FLEX}>
            <RoomTile id={id} onPress={join} style={FULL_FLEX} />
          </View>
        ))}
        {range(columns - ids.length).map((place) => (
          <View key={place} style={FULL_FLEX} />
        ))}
      </View>
    ),
    [join, columns],
  );

  // Has to stay below the hooks, because React needs the same hooks in the same order on every
  // render.
  if (!sections.length) return <View style={[styles.empty, style]}>{ListEmptyComponent}</View>;
  return (
    <View role="list" style={[FULL_FLEX, style]} onLayout={onLayout}>
      <SectionList
        sections={sections}
        keyOf={([id]) => id!}
        renderItem={drawRooms}
        renderSectionHeader={drawTitle}
        estimatedItemSize={190}
        showsVerticalScrollIndicator={showsVerticalScrollIndicator}
        tintColor={TEXT_BLACK_HINT_DISABLE}
        refreshing={isRefreshing}
        onRefresh={pull}
        ListFooterComponent={<View style={styles.footer} />}
      />
      {isWaiting ? (
        <View style={styles.waiting}>
          <ActivityIndicator color="white" size="large" />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: FLATTEN_STYLES.fullFlexCenterAll,
  title: {
    ...FLATTEN_STYLES.h6Text,
    paddingTop: MARGIN_H_MEDIUM,
    paddingBottom: MARGIN_V,
    paddingHorizontal: MARGIN_H_MEDIUM,
    color: TEXT_BLACK_PRIMARY,
  },
  row: { flexDirection: 'row', gap: 1.5 * MARGIN_H, paddingBottom: 1.5 * MARGIN_H, paddingHorizontal: MARGIN_H_MEDIUM },
  footer: { height: MARGIN_V + BOTTOM_SAFE_SPACE_HEIGHT },
  waiting: { ...FLATTEN_STYLES.fillFullCenterAll, backgroundColor: BLACK_50 },
});
