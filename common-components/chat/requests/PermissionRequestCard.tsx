/*
 * Shows one member's request for permissions in a room and lets a manager accept or reject it. The
 * card reads the request from the store by its id and asks for it on mount if it isn't there. An
 * answer goes out through an operation and isn't kept locally: the buttons give way to a result
 * once the stored status changes. The list of permissions keeps its own state of being expanded.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BUTTON_ROW, ROW_BUTTON } from 'common-components/buttons/buttonRow';
import { FontAwesome } from 'common-components/icons/iconSets';
import { ContactRow } from 'common-components/people/ContactRow';
import { useOperation } from 'common-components/registries';
import { BORDER, PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { Touchable } from 'common-components/touch/Touchable';
import { animateNextLayout } from 'platform/layout';
import { selectRequestMap } from 'zelto-app-base/chat/conversations/requests/selectors';
import type { RequestInfo } from 'zelto-app-base/chat/conversations/requests/state';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { PermissionStatus } from 'zelto-app-base/permissions/state';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { getPermissionName } from 'zelto-app-base/strings/wording';

interface PermissionRequestCardProps {
  requestId: string;
  /**
   * Sent along with the id both when the request is loaded and when it is answered.
   */
  requestType: NonNullable<RequestInfo['requestType']>;
  /** Called before the page of the requesting member opens. */
  onLeave?(): void;
  /**
   * Applied after the card's own style, so it can override it.
   */
  style?: StyleProp<ViewStyle>;
}

/**
 * The buttons carry these values as their data, which reaches the press handler as its argument.
 */
type Answer = 'authorized' | 'denied';

/** The requested permissions. Shows only the first one until the user expands the list. */
function Permissions({ permissions }: { permissions: readonly string[] }) {
  const [isOpen, setOpen] = useState(false);
  // Permissions without a name are dropped here, so there may be fewer names than permissions, or
  // none, while the card still shows its buttons.
  const names = permissions.flatMap((permission) => getPermissionName(permission) ?? []);
  function open() {
    animateNextLayout();
    setOpen(true);
  }
  // With three names, one line and the arrow are shown; a press replaces them with three lines and
  // no arrow, and nothing folds the list again. The names serve as keys, so they should differ
  // from each other.
  return (
    <View>
      {(isOpen ? names : names.slice(0, 1)).map((name) => (
        <Text key={name} style={styles.permission}>
          - {name}
        </Text>
      ))}
      {names.length > 1 && !isOpen ? (
        <Touchable accessibilityLabel={commonLabels.more} style={styles.more} onPress={open}>
          <FontAwesome name="angle-double-down" size={20} color={TEXT_BLACK_SECONDARY} />
        </Touchable>
      ) : null}
    </View>
  );
}

/** A member's permission request to the managers of a room, with buttons to answer or the answer. */
export function PermissionRequestCard({ requestId, requestType, onLeave, style }: PermissionRequestCardProps) {
  const request = useSelector((state: RootState) => selectRequestMap(state).get(requestId));
  const getRequestInfo = useOperation('getRequestInfo');
  const respondRequest = useOperation('respondRequest');
  const openUserPage = useOperation('openUserPage');
  // As an effect event this reads the current request without making it a dependency, so later
  // changes to the request don't trigger another load.
  const loadMissing = useEffectEvent(() => {
    if (!request) void getRequestInfo({ requestId, requestType });
  });
  // Runs on mount only. The request list uses the request's id as the key of a card, so there
  // another id gets a new card and its own load.
  useEffect(() => loadMissing(), []);
  // Has to stay below the hooks, which must run in the same order on every render. The card stays
  // empty until the request arrives in the store.
  if (!request) return null;

  function answer(permission: Answer) {
    // Prepares the animation before the status changes, because the buttons are then replaced by a
    // line of text.
    animateNextLayout();
    void respondRequest({ requestId, requestType, permission });
  }
  // A request without permissions shows the member and the question, but neither a list nor
  // buttons.
  const { userId = '', permissions = [], status, createdTimeMs } = request;
  // A status that is missing here, such as "undetermined", has no result and therefore leaves the
  // buttons in place.
  const results: { [Status in PermissionStatus]?: string } = {
    authorized: commonSentences.youAcceptThisRequest,
    denied: commonSentences.youRejectThisRequest,
    unavailable: commonSentences.requestIsAnswered,
  };
  const result = status && results[status];
  const buttons = (
    <View style={BUTTON_ROW}>
      <BorderedButton
        text={commonLabels.reject}
        textColor={TEXT_BLACK_SECONDARY}
        borderColor={BORDER}
        textStyle={styles.buttonText}
        style={ROW_BUTTON}
        data="denied"
        onPress={answer}
      />
      <BorderedButton
        text={commonLabels.accept}
        textColor="white"
        backgroundColor={PRIMARY}
        textStyle={styles.buttonText}
        style={ROW_BUTTON}
        data="authorized"
        onPress={answer}
      />
    </View>
  );
  return (
    <View style={[styles.card, style]}>
      <ContactRow
        id={userId}
        avatarSize={28}
        disabled={false}
        renderBelow={() => <TimeText time={createdTimeMs} disabled style={styles.time} />}
        onPress={(id) => {
          // Comes first so that the owner can close the window holding this card before the page
          // opens.
          onLeave?.();
          void openUserPage({ id });
        }}
      />
      <Text style={styles.title}>{commonSentences.askForPermissions}</Text>
      {permissions.length ? (
        <>
          <Permissions permissions={permissions} />
          {result ? <Text style={styles.result}>{result}</Text> : buttons}
        </>
      ) : null}
    </View>
  );
}

/**
 * The minimum width is computed once, when the module loads: on a screen 390 wide it is 260.
 */
const styles = StyleSheet.create({
  card: { gap: MARGIN_V, minWidth: (2 / 3) * DeviceInfo.screenWidth },
  time: { ...FLATTEN_STYLES.captionText, fontSize: 10, color: TEXT_BLACK_SECONDARY },
  title: { ...FLATTEN_STYLES.subtitle2Text, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  permission: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_PRIMARY },
  more: { alignSelf: 'center', alignItems: 'center', minWidth: 44 },
  result: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  buttonText: { fontSize: 10 },
});
