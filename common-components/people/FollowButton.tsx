/*
 * Draws the button at the end of a person's row in a list: a follow toggle, or a disabled label of
 * the same look for friends. The toggle keeps no copy of the relation; it asks the setFollow
 * operation for the opposite state and changes its look when the following prop changes. Its own
 * state records just whether the person was unfollowed at some time since mounting.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { useOperation } from 'common-components/registries';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { animateNextLayout } from 'platform/layout';
import type { Profile } from 'zelto-app-base/people/state';
import { commonLabels } from 'zelto-app-base/strings/common';

const FOLLOWING = { textColor: TEXT_BLACK_SECONDARY, borderColor: TEXT_BLACK_SECONDARY };
const NOT_FOLLOWING = { textColor: 'white', backgroundColor: PRIMARY };

type FollowButtonProps = { id: string } & Pick<Profile, 'following' | 'connect'>;

/** Follows or unfollows a person in a list. */
export function FollowButton({ id, following = false, connect }: FollowButtonProps) {
  const setFollow = useOperation('setFollow');
  // after following someone here, don't show "acquaintance" yet, even if they were one before
  const [isNew, setNew] = useState(!following);
  // Setting state while rendering makes React render again at once, before the children. The check
  // for isNew ends the loop. Nothing sets it back, so after unfollowing and following again the
  // label stays "following" until the row is mounted anew.
  if (!following && !isNew) setNew(true);
  const relation = connect && !isNew ? commonLabels.aquaintanceShip : commonLabels.following;
  function press() {
    // Requested before the operation, so that the change of label and width that follows can be
    // animated.
    animateNextLayout();
    void setFollow(id, !following);
  }
  return (
    <LoginGuard>
      <BorderedButton
        {...(following ? FOLLOWING : NOT_FOLLOWING)}
        text={following ? relation : commonLabels.follow}
        upperText={false}
        style={styles.relation}
        onPress={press}
      />
    </LoginGuard>
  );
}

/** Replaces the button for the user's friends, so that they aren't unfollowed by accident. */
export function FriendsLabel() {
  return (
    <BorderedButton
      {...FOLLOWING}
      disabled
      accessibilityRole="none"
      text={commonLabels.friends}
      upperText={false}
      style={styles.relation}
    />
  );
}

const styles = StyleSheet.create({ relation: { minWidth: '25%' } });
