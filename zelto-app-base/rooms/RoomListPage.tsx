/*
 * Shows the rooms in a grid and loads them when the user opens the tab. The visit number goes from
 * `renderContent` to `Rooms`, where an effect starts a load unless the last one was too recent.
 * The outcome of the load matters only to the view for an empty list.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { EmptyList, type Outcome } from 'common-components/indicators/EmptyList';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { RoomGrid } from 'common-components/rooms/RoomGrid';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { openRoomMemberList } from 'zelto-app-base/chat/openers';
import { AccountTabPage } from 'zelto-app-base/login/AccountTabPage';
import { AUTO_REFRESH_COMMENT_INTERVAL } from 'zelto-app-base/model/appConstants';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { createChatCamButton, PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { selectAppLaunchCount } from 'zelto-app-base/shell/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { loadRooms } from './operations';

interface RoomsProps {
  /** A new number each time the user opens the rooms, 0 while they are hidden. */
  visit: number;
}

function Rooms({ visit }: RoomsProps) {
  const dispatch = useDispatch<Dispatch>();
  const launchCount = useSelector(selectAppLaunchCount);
  const [outcome, setOutcome] = useState<Outcome>();
  // A falsy result counts as failed. `EmptyList` gets the same function, and a load from there
  // neither checks the interval nor changes `lastTime`.
  const load = useCallback(() => dispatch(loadRooms()).then((lists) => setOutcome(lists ? 'loaded' : 'failed')), [dispatch]);
  // Start of the last load by the effect. With 0, the first visit always loads.
  const lastTime = useRef(0);
  useEffect(() => {
    if (!visit || Date.now() - lastTime.current < AUTO_REFRESH_COMMENT_INTERVAL) return;
    // Set before the answer arrives, so a slow or failed load also holds back the next automatic
    // one.
    lastTime.current = Date.now();
    void load();
  }, [visit, load]);

  const open = useCallback(
    ({ id, conversationType }: ConversationWire) => dispatch(openRoomMemberList({ roomId: id, conversationType })),
    [dispatch],
  );
  // A new launch count changes the key, so React builds the grid anew. `outcome` and `lastTime`
  // belong to `Rooms` and survive this.
  return (
    <RoomGrid
      key={launchCount}
      onJoinRoom={open}
      ListEmptyComponent={
        <EmptyList outcome={outcome} load={load} loading={<LoadingIndicator />}>
          <Text style={styles.hint}>{commonHints.listIsEmpty}</Text>
        </EmptyList>
      }
    />
  );
}

/** The Rooms tab. */
export class RoomListPage extends AccountTabPage {
  /**
   * A function, so the title and the button are created when the options are requested, not when
   * the class is defined.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.chatRooms } } },
      rightButtons: [createChatCamButton()],
    },
  });

  protected override renderContent(visit: number) {
    return <Rooms visit={visit} />;
  }
}

const styles = StyleSheet.create({
  hint: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
});
