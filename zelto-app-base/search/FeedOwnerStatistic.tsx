/*
 * Renders one caption line with the follower and post counts of a user, read from the contacts in
 * the store. If the contact has no post count on mount, the component requests the profile once,
 * and the line fills in when the stored contact gains its counts.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Returns a list so that a missing or zero count adds nothing when spread: 0 gives [], 1 uses
 * `one` and 2 uses `many`.
 */
const describe = (count = 0, one: string, many: string) =>
  count > 0 ? [`${count > 1 ? many : one}: ${shortenNumber(count)}`] : [];

/** Number of followers and posts of a post's owner. */
export function FeedOwnerStatistic({ ownerId }: { ownerId: string }) {
  const owner = useSelector((state: RootState) => selectContacts(state)?.get(ownerId));
  const getUserProfiles = useOperation('getUserProfiles');
  // An effect event reads the latest owner without being a dependency, so the effect below can run
  // on mount only.
  const loadMissing = useEffectEvent(() => {
    if (!owner?.feedStat) void getUserProfiles({ ids: [ownerId], refresh: true });
  });
  useEffect(() => loadMissing(), []);

  const { follower, followers, feed, feeds } = commonLabels;
  const counts = [
    ...describe(owner?.followerStat?.totalCount, follower, followers),
    ...describe(owner?.feedStat?.totalCount, feed, feeds),
  ];
  // reserve the space until the counts are loaded
  if (!counts.length && owner?.feedStat) return null;
  return <Text style={styles.counts}>{counts.join(' · ') || ' '}</Text>;
}

const styles = StyleSheet.create({ counts: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY } });
