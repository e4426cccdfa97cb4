/*
 * Lists the members of one room from the store, ordered by role and live time, and reloads them on
 * a pull or a changed key. Members pass through useHeldMembers, which may hold back a newer set,
 * then through sortMembers, and end as rows. A reload doesn't read the result of its call; new
 * rows come from the store alone. Roles and the right to manage are worked out here and given to
 * the rows.
 */
import { sortBy } from 'es-toolkit';
import type { Map, OrderedMap } from 'immutable';
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { usePull } from 'common-components/indicators/usePull';
import { useOfferedOperation, useOperation } from 'common-components/registries';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { FULL_FLEX } from 'common-components/theme/styles';
import { currentTime } from 'platform/clock';
import { List, type ScrollEvent } from 'platform/lists';
import { sortByRank } from 'zelto-app-base/chat/conversations/model/memberOrder';
import { isAdminRole, isModRole } from 'zelto-app-base/chat/conversations/model/predicates';
import { isRoomManager, selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { getLiveTime } from 'zelto-app-base/live/model/listing';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import type { StreamInfo } from 'zelto-app-base/live/state';
import { EVENT_LOG_OPEN_CHAT_FROM_ROOM } from 'zelto-app-base/model/analytics';
import { REFRESH_TIMEOUT } from 'zelto-app-base/model/appConstants';
import { CONVERSATION_SOURCE_TYPE_ROOM } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ConversationInfo, ConversationMember } from 'zelto-app-base/model/records';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { renderPassingMember, ROOM_MEMBER_ROW_HEIGHT, RoomMemberRow } from './RoomMemberRow';

interface RoomMemberListProps {
  roomId: string;
  /** Changing it reloads the members. */
  reloadKey?: unknown;
  showsVerticalScrollIndicator?: boolean;
  /**
   * Called as a plain function, and just while there are no rows, so it must not use hooks itself.
   * The element it returns may.
   */
  ListEmptyComponent?(props: RoomMemberListProps): ReactNode;
  ListFooterComponent?(): ReactNode;
  style?: StyleProp<ViewStyle>;
}

type Members = OrderedMap<string, ConversationMember>;

/** Managers first, then members sorted by how long they have been live, then the order of the service. */
function sortMembers(members: Members, managers: ConversationInfo['managerMap'] | undefined, streams: Map<string, StreamInfo>) {
  // Read once, so the members are measured against the same moment.
  const now = currentTime();
  const listed = Array.from(members.values());
  // Without a manager map the order of the service stays as it is.
  if (!managers) return listed;
  // The minus puts the largest live time first: 0, 300 and 60 become 0, -300 and -60, which moves
  // the second member to the front and the third behind it. Equal times keep the order of the
  // service, as the sort is stable. Ranking comes last because a role outweighs live time.
  return sortByRank(sortBy(listed, [({ id }) => -getLiveTime(streams.get(id), now)]), managers);
}

/** Keeps the rows while the user is scrolled down. Changes show when they are back at the top. */
function useHeldMembers(members: Members | undefined) {
  const [isScrolled, setScrolled] = useState(false);
  const [held, setHeld] = useState(members);
  // Setting state while rendering makes React render again at once, before the old rows are shown.
  // The comparison ends that loop. With nothing held yet there are no rows to keep in place, so
  // the first members are taken even when scrolled.
  if (held !== members && (!isScrolled || !held)) setHeld(members);
  // One row is the limit: an offset of 91 counts as the top, 92 as scrolled.
  const onScroll = useCallback(({ offset }: ScrollEvent) => setScrolled(offset >= ROOM_MEMBER_ROW_HEIGHT), []);
  return { held, onScroll };
}

export function RoomMemberList(props: RoomMemberListProps) {
  const { roomId, reloadKey, showsVerticalScrollIndicator = false, ListEmptyComponent, ListFooterComponent, style } = props;
  const room = useSelector((state: RootState) => selectConversations(state)?.get(roomId));
  const streams = useSelector(selectChatCamStreamMap);
  const userId = useSelector(selectUserId);
  const isManager = useSelector((state: RootState) => isRoomManager(state, roomId));
  const managers = room?.managerMap;
  const openChat = useOperation('openChat');
  // May be undefined; then pulling is off and a new key loads nothing.
  const getRoomMembers = useOfferedOperation('getRoomMembers');
  const { held, onScroll } = useHeldMembers(room?.members);
  const refresh = useCallback((onDone: () => void) => void getRoomMembers?.({ roomId })?.then(onDone), [getRoomMembers, roomId]);
  const { isRefreshing, pull } = usePull(refresh, { patience: REFRESH_TIMEOUT, hapticFeedbackEnable: false });

  // Starts with the first key, so mounting doesn't reload.
  const lastKey = useRef(reloadKey);
  // An effect event sees the latest roomId and operation, while the effect below depends on the
  // key alone.
  const reload = useEffectEvent(() => void getRoomMembers?.({ roomId }));
  useEffect(() => {
    // A change from 1 to 2 reloads once. An empty key doesn't reload but is remembered, so the
    // same key coming back does.
    if (reloadKey && reloadKey !== lastKey.current) reload();
    lastKey.current = reloadKey;
  }, [reloadKey]);

  // The rows are memoized, so this function should keep its identity between renders. A press on
  // the user's own row does nothing.
  const press = useCallback(
    (id: string) => {
      const source = { type: CONVERSATION_SOURCE_TYPE_ROOM, id: roomId } as const;
      if (id !== userId) void openChat({ userIds: [id], eventLog: EVENT_LOG_OPEN_CHAT_FROM_ROOM, source });
    },
    [roomId, userId, openChat],
  );
  const renderItem = useCallback(
    ({ id }: ConversationMember) => {
      const roles = lookUp(managers ?? {}, id);
      return (
        <RoomMemberRow
          id={id}
          roomId={roomId}
          isAdmin={isAdminRole(roles)}
          isMod={isModRole(roles)}
          managerButtonHidden={!isManager}
          onPress={press}
        />
      );
    },
    [managers, roomId, isManager, press],
  );
  // Live times are taken when this runs, so the order is renewed by new members, managers or
  // streams, not by passing time.
  const sorted = useMemo(() => (held ? sortMembers(held, managers, streams) : []), [held, managers, streams]);

  if (!sorted.length) return <View style={[FULL_FLEX, style]}>{ListEmptyComponent?.(props)}</View>;
  return (
    <View style={[FULL_FLEX, style]}>
      <List
        data={sorted}
        keyOf={({ id }) => id}
        renderItem={renderItem}
        renderPassing={renderPassingMember}
        sizes={{ '': ROOM_MEMBER_ROW_HEIGHT }}
        showsVerticalScrollIndicator={showsVerticalScrollIndicator}
        tintColor={TEXT_BLACK_HINT_DISABLE}
        refreshing={isRefreshing}
        onRefresh={getRoomMembers && pull}
        onScroll={onScroll}
        ListFooterComponent={ListFooterComponent?.()}
      />
    </View>
  );
}
