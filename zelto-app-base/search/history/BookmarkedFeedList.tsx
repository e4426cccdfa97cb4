/*
 * Lists the bookmarked posts from the store and lets the video of at most one of them play. The
 * list reports the visible rows to the `watched` rule, which keeps one id in `watchedId`, and an
 * effect passes that id on as the active player. The button on each post only dispatches the
 * removal; the post disappears because the selector then returns fewer ids.
 */
import { identity } from 'es-toolkit';
import { useCallback, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { shallowEqual, useDispatch, useSelector, useStore } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FeedInfo, type FeedInfoProps } from 'common-components/posts/FeedInfo';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, POST_COLUMN } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { type InViewRule, List } from 'platform/lists';
import { isMotionReduced } from 'platform/system';
import { setActivePlayer } from 'zelto-app-base/media/operations';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isPostGone } from '../selectors';
import { selectBookmarkedFeeds } from './selectors';
import { removeFeedBookmark } from './state';

function RemoveButton({ id }: FeedInfoProps) {
  const dispatch = useDispatch<Dispatch>();
  return (
    <Touchable accessibilityLabel={commonLabels.unbookmark} hitSlop={12} onPress={() => dispatch(removeFeedBookmark({ id }))}>
      <AppIcon name="recycle-bin" size={20} color={TEXT_BLACK_SECONDARY} />
    </Touchable>
  );
}

/**
 * Returns an element instead of calling RemoveButton, because `useDispatch` needs a component of
 * its own. Defined outside the list, it stays the same function at each draw.
 */
const renderRemoveButton = (props: FeedInfoProps) => <RemoveButton {...props} />;

interface BookmarkedFeedListProps {
  /** Id of the screen. */
  routeKey: string;
  /** Whether the list is visible. */
  active: boolean;
}

/** The posts that the user has bookmarked, newest first. */
export function BookmarkedFeedList({ routeKey, active }: BookmarkedFeedListProps) {
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<RootState>();
  // The map runs from oldest to newest, hence the `reverse`. Deleted posts stay in the bookmarks
  // and are only filtered out here: a, b, c with b deleted gives c, a. Each run builds a new
  // array, so without `shallowEqual` each change in the store would draw the list again.
  const ids = useSelector((state: RootState) => {
    const bookmarks = [...(selectBookmarkedFeeds(state)?.keys() ?? [])];
    return bookmarks.filter((id) => !isPostGone(state, id)).reverse();
  }, shallowEqual);

  /** The lowest post that has been visible for a while. Its video plays. */
  const [watchedId, setWatchedId] = useState<string>();
  useEffect(() => {
    // A hidden list must not touch the active player, which may belong to another screen.
    // `watchedId` is kept meanwhile and applied when `active` turns true.
    if (!active) return;
    if (!watchedId) dispatch(setActivePlayer());
    else if (selectNetworkType(getState()) === NETWORK_STATE_WIFI && !isMotionReduced()) {
      // The network type is read when the effect runs, not subscribed to, so switching to Wi-Fi
      // starts nothing until `watchedId` or `active` changes.
      dispatch(setActivePlayer(watchedId));
    }
  }, [active, watchedId, dispatch, getState]);
  const watched: InViewRule = {
    percent: 50,
    time: 2 * TIME_SEC,
    // The last row reported is the lowest. With no rows `at(-1)` is undefined, which makes the
    // effect clear the active player.
    onChange: (inView) => setWatchedId(inView.at(-1)?.key),
  };
  // `playerId` has to be the same id that the effect gives to `setActivePlayer`. `watchedId` is
  // not a dependency, so a new watched post leaves this function unchanged.
  const renderItem = useCallback(
    (id: string) => (
      <View style={POST_STYLE}>
        <FeedInfo
          id={id}
          active={active}
          playerId={id}
          routeKey={routeKey}
          initExpanded
          collapseMedia
          writeCommentButtonHidden={false}
          chatButtonHidden
          renderOptionButton={renderRemoveButton}
          componentId={routeKey}
        />
      </View>
    ),
    [active, routeKey],
  );
  return <List data={ids} keyOf={identity} renderItem={renderItem} estimatedItemSize={400} inView={[watched]} />;
}

const styles = StyleSheet.create({
  post: { marginVertical: MARGIN_V, backgroundColor: 'white' },
});

/**
 * On a phone the middle item is `false`, which React Native skips. Later styles win over earlier
 * ones.
 */
const POST_STYLE: StyleProp<ViewStyle> = [styles.post, DeviceInfo.isTablet && CARD_SHADOW_CONTAINER, POST_COLUMN];
