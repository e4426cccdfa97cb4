/*
 * Offers the two ways to end contact from the details page: blocking the partner of a private
 * conversation, or dismissing a group. Both buttons share one style and only dispatch operations;
 * the block button also follows the partner's profile in the store, so its text changes along with
 * the blocking state.
 */
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BADGE_COLOR } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { dismissGroupWithAlert } from 'zelto-app-base/chat/conversations/options';
import { popToRoot } from 'zelto-app-base/navigation/presentation';
import { unblockUsers } from 'zelto-app-base/people/operations';
import { blockUserWithAlert } from 'zelto-app-base/people/options';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Blocks the partner of a private conversation. Hidden while their profile is unknown. */
export function BlockButton({ partnerId }: { partnerId?: string }) {
  const partner = useSelector((state: RootState) => selectContacts(state)?.get(partnerId ?? ''));
  const dispatch = useDispatch<Dispatch>();
  // Comes after the hooks, which have to run in the same order at each drawing.
  if (!partner) return null;
  // One flag selects both text and action, so they can't disagree: a blocked partner gets the
  // unblock operation, anyone else the blocking one.
  const { id, blocking } = partner;
  return (
    <BorderedButton
      text={blocking ? commonLabels.unblock : commonLabels.block}
      textColor="white"
      backgroundColor={GRAY}
      borderColor="transparent"
      style={styles.button}
      onPress={() => void dispatch(blocking ? unblockUsers([id]) : blockUserWithAlert(id))}
    />
  );
}

/** Deletes a group for all members. */
export function DismissButton({ conversationId, componentId }: { conversationId: string; componentId: string }) {
  const dispatch = useDispatch<Dispatch>();
  // Leaving the screen is handed over as a callback, so pressing the button alone doesn't navigate
  // away.
  return (
    <BorderedButton
      text={commonLabels.dismissGroup}
      textColor="white"
      backgroundColor={BADGE_COLOR}
      borderColor="white"
      style={styles.button}
      onPress={() => dispatch(dismissGroupWithAlert(conversationId, () => popToRoot(componentId)))}
    />
  );
}

/** Dark enough for white text. */
const GRAY = '#757575';

/**
 * Declared below the components that use it, which works because they read it only when drawing.
 */
const styles = StyleSheet.create({
  button: { minHeight: 44, marginHorizontal: MARGIN_H_MEDIUM, marginTop: 3 * MARGIN_V },
});
