/*
 * Draws one button for the relation with a person and chooses its text, look and action from the
 * contact. Blocking is checked first, then whether the follow state is known, and then the button
 * follows or offers to unfollow. The component holds no state: operations are started, and the
 * button changes when a new contact arrives.
 */
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { offerLogin } from 'common-components/login/offerLogin';
import { useOperation } from 'common-components/registries';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { alert } from 'platform/dialogs';
import { animateNextLayout } from 'platform/layout';
import type { Contact } from 'zelto-app-base/people/state';
import { isLogin } from 'zelto-app-base/session/selectors';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

/**
 * Friendship takes precedence over an acquaintance. Used while the user follows the person, which
 * is why the last case is plain following.
 */
function describeRelation({ isFriend, connect }: Contact): string {
  if (isFriend) return commonLabels.friendShip;
  return connect ? commonLabels.aquaintanceShip : commonLabels.following;
}

/** Shows the relation between the user and a person, and lets the user change it. */
export function RelationButton({ contact }: { contact: Contact }) {
  const isSignedIn = useSelector(isLogin);
  const setFollow = useOperation('setFollow');
  const unblockUsers = useOperation('unblockUsers');
  const startLogin = useOperation('startLogin');
  const { id, blocking, following, isFriend, connect } = contact;
  // Stands before the other cases, so a blocked person can be unblocked even if the follow state
  // is unknown.
  if (blocking) {
    return <BorderedButton text={commonLabels.unblock} style={styles.button} onPress={() => void unblockUsers([id])} />;
  }
  // Undefined means that the state isn't known, so no button is shown. False is a known state and
  // leads to the follow button.
  if (following === undefined) return null;

  function follow(isFollowing: boolean) {
    animateNextLayout();
    void setFollow(id, isFollowing);
  }
  // Without a login the press just offers one, and the user has to press again afterwards.
  // Following happens at once, but unfollowing waits for the second button of the dialog.
  function press() {
    if (!isSignedIn) {
      offerLogin(startLogin);
    } else if (following) {
      alert({
        title: commonLabels.inform,
        message: commonSentences.messageUnFollow,
        buttons: [{ text: commonLabels.close }, { text: commonLabels.unFollow, onPress: () => follow(false) }],
        cancelable: false,
      });
    } else {
      follow(true);
    }
  }

  // Affects the followed state alone; the follow button is always white on PRIMARY.
  const color = isFriend || connect ? PRIMARY : TEXT_BLACK_SECONDARY;
  const look = following ? { textColor: color, borderColor: color } : { textColor: 'white', backgroundColor: PRIMARY };
  return (
    <BorderedButton
      {...look}
      text={following ? describeRelation(contact) : commonLabels.follow}
      style={styles.button}
      onPress={press}
    />
  );
}

const styles = StyleSheet.create({ button: { flex: 3 } });
