/*
 * Gives managers of a room a button with the number of open permission requests, and a window that
 * lists them. The number comes from the stored conversation, whereas the ids are fetched each time
 * the window opens. They are kept in one state value that also tells loading and failure apart,
 * and the list chooses its view by it. Each id is handed to a card, which finds the request's
 * details itself and closes the window before a member's page opens.
 */
import { useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { AntDesign } from 'common-components/icons/iconSets';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import {
  APP_BACKGROUND,
  BADGE_COLOR,
  BLACK_50,
  PRIMARY,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import {
  BORDER_RADIUS_MEDIUM,
  BOTTOM_BAR_HEIGHT,
  BOTTOM_SAFE_SPACE_HEIGHT,
  MARGIN_H,
  MARGIN_V,
  NAVIGATION_BAR_HEIGHT,
  STATUS_BAR_HEIGHT,
} from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { Badge } from 'platform/kit';
import { ScrollView } from 'platform/lists';
import { REQUEST_TYPE_CONVERSATION_PERMISSION } from 'zelto-app-base/chat/conversations/requests/state';
import { isRoomManager, selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { PermissionRequestCard } from './PermissionRequestCard';

interface RequestListProps {
  /** Undefined while loading, null after a failure. */
  requestIds?: readonly string[] | null;
  /**
   * Used for the retry after a failure as well as for the first load.
   */
  load(): Promise<void>;
  /**
   * Given to the cards too, so that leaving for a member's page closes the window.
   */
  close(): void;
}

/**
 * Undefined and null have to be ruled out before the length is read. An empty array is a
 * successful answer and gets its own text instead of a retry.
 */
function RequestList({ requestIds, load, close }: RequestListProps) {
  if (requestIds === undefined) return <LoadingPlaceholder style={FULL_FLEX} />;
  if (requestIds === null) return <LoadFailure load={load} style={FULL_FLEX} />;
  if (!requestIds.length) {
    return (
      <View style={FULL_FLEX_CENTER_ALL}>
        <Text style={styles.nothing}>{commonLabels.emptyList}</Text>
      </View>
    );
  }
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.cards}>
      {requestIds.map((requestId) => (
        <PermissionRequestCard
          key={requestId}
          requestId={requestId}
          requestType={REQUEST_TYPE_CONVERSATION_PERMISSION}
          onLeave={close}
          style={styles.card}
        />
      ))}
    </ScrollView>
  );
}

interface RequestListButtonProps {
  /** Id of the room. */
  id: string;
  /** Size of the icon. */
  size?: number;
  /**
   * Colors the icon; the badge has its own color.
   */
  tintColor?: string;
  /** Whether to hide the button if there are no requests. */
  hideIfNoRequest?: boolean;
  /**
   * Applied to the button, not to the window.
   */
  style?: StyleProp<ViewStyle>;
}

/** Opens the permission requests of a room's members. Shown only to managers. */
export function RequestListButton(props: RequestListButtonProps) {
  const { id, size = 25, tintColor = PRIMARY, hideIfNoRequest = true, style } = props;
  // A room that isn't in the store counts as having no requests.
  const count = useSelector((state: RootState) => selectConversations(state)?.get(id)?.noPermissionRequests) ?? 0;
  const isEnabled = useSelector((state: RootState) => isRoomManager(state, id));
  const getConversationRequests = useOperation('getConversationRequests');
  const [isOpen, setOpen] = useState(false);
  // Starts as undefined, which the list takes as loading.
  const [requestIds, setRequestIds] = useState<RequestListProps['requestIds']>();
  // An undefined answer means failure here and is turned into null, because undefined in the state
  // would show the loading placeholder forever. During a retry the failure view stays until the
  // new answer is set.
  const load = async () => setRequestIds((await getConversationRequests(id)) ?? null);
  function open() {
    // Clears the previous result, so that a window opened again shows the placeholder instead of
    // an outdated list.
    setRequestIds(undefined);
    setOpen(true);
    void load();
  }
  // The ids stay in the state while the window is closed; the next opening resets them.
  const close = () => setOpen(false);
  // keep an open list, even if the last request was answered by someone else
  if (!isEnabled || (hideIfNoRequest && count <= 0 && !isOpen)) return null;
  // The badge shortens large numbers, for example 12 to "9+", while the accessibility label tells
  // the exact number. At zero, the button can still be visible, but it has no badge and its label
  // has no number.
  return (
    <>
      <Touchable
        accessibilityLabel={count > 0 ? `${commonLabels.requestList}, ${count}` : commonLabels.requestList}
        hitSlop={null}
        style={[styles.button, style]}
        onPress={open}
      >
        <AntDesign name="switcher" size={size} color={tintColor} />
        {count > 0 ? (
          <Badge label={shortenNumberWithPlusIndicator(count)} backgroundColor={BADGE_COLOR} size={16} style={styles.badge} />
        ) : null}
      </Touchable>
      <ModalWindow visible={isOpen} transparent animation="fade" onRequestClose={close}>
        <View style={styles.veil}>
          <View style={styles.panel}>
            <Text role="heading" aria-level={1} style={styles.title}>
              {commonLabels.requestList}
            </Text>
            <RequestList requestIds={requestIds} load={load} close={close} />
            <BorderedButton
              text={commonLabels.close}
              textColor={TEXT_BLACK_SECONDARY}
              borderColor={TEXT_BLACK_SECONDARY}
              style={styles.close}
              onPress={close}
            />
          </View>
        </View>
      </ModalWindow>
    </>
  );
}

/**
 * The veil's padding keeps the panel clear of the status, navigation and bottom bars. The panel
 * hides its overflow so that the list's background doesn't cover the rounded corners.
 */
const styles = StyleSheet.create({
  button: { ...FLATTEN_STYLES.centerAllContainer, minWidth: 44, minHeight: 44 },
  badge: { position: 'absolute', top: 4, right: 2 },
  veil: {
    flex: 1,
    paddingTop: STATUS_BAR_HEIGHT + NAVIGATION_BAR_HEIGHT,
    paddingBottom: BOTTOM_SAFE_SPACE_HEIGHT + BOTTOM_BAR_HEIGHT,
    paddingHorizontal: MARGIN_H,
    backgroundColor: BLACK_50,
  },
  panel: {
    ...FLATTEN_STYLES.shadow10,
    flex: 1,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: 'white',
    overflow: 'hidden',
  },
  title: { ...FLATTEN_STYLES.h6Text, padding: MARGIN_H, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  list: { flex: 1, backgroundColor: APP_BACKGROUND },
  cards: { gap: MARGIN_V, padding: MARGIN_H },
  card: { padding: MARGIN_H, borderRadius: BORDER_RADIUS_MEDIUM, backgroundColor: 'white' },
  nothing: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
  close: { margin: MARGIN_H, minHeight: 44 },
});
