/*
 * Draws the header of a post: avatar, name, time and audience on the left, one action button for
 * the owner and an options button on the right. The post record arrives through props, while
 * contacts, session and live streams are read from the Redux store, so the header redraws when any
 * of them changes. Presses go out through operations from the registry or through callbacks of the
 * caller. The action is either following or chatting, and which one it is gets decided when the
 * header is first mounted. Without an owner or a name to show, nothing is drawn.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { Feather } from 'common-components/icons/iconSets';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { OnlineBadge } from 'common-components/people/OnlineBadge';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { useOperation } from 'common-components/registries';
import { PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { Touchable } from 'common-components/touch/Touchable';
import { animateNextLayout } from 'platform/layout';
import { getLiveStatus } from 'zelto-app-base/live/model/presence';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { deviceToString } from 'zelto-app-base/model/device';
import type { PostInfo, UserSummary } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPersonName } from 'zelto-app-base/people/selectors';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import type { FeedInfoProps } from './FeedInfo';
import { VisibilityIcon } from './VisibilityIcon';

/**
 * One button for both directions: it shows the current state and a press requests the opposite
 * one. It keeps no state of its own, so label and colours change only when `isFollowing` arrives
 * with a new value.
 */
function FollowButton({ ownerId, isFollowing }: { ownerId: string; isFollowing: boolean }) {
  const setFollow = useOperation('setFollow');
  function press() {
    // Has to come before the operation, so that the change of the button's width caused by the new
    // state is the layout that gets animated.
    animateNextLayout();
    void setFollow(ownerId, !isFollowing);
  }
  const color = isFollowing ? TEXT_BLACK_SECONDARY : 'white';
  return (
    <LoginGuard>
      <BorderedButton
        borderRadius={BORDER_RADIUS_MEDIUM}
        borderColor={isFollowing ? TEXT_BLACK_SECONDARY : PRIMARY}
        backgroundColor={isFollowing ? 'transparent' : PRIMARY}
        style={styles.follow}
        onPress={press}
      >
        {isFollowing ? null : <Feather name="rss" size={16} color={color} />}
        <Text style={[styles.followText, { color }]}>{isFollowing ? commonLabels.following : commonLabels.follow}</Text>
      </BorderedButton>
    </LoginGuard>
  );
}

function ChatButton({ id, ownerId, componentId }: { id: string; ownerId: string; componentId?: string }) {
  const requestChat = useOperation('requestChat');
  // The post id is sent along as the source, so the request records which post the chat was
  // started from.
  const press = () => void requestChat({ id: ownerId, componentId, source: { type: 'feed', id } });
  return (
    <LoginGuard>
      <Touchable accessibilityLabel={commonLabels.chat} hitSlop={10} onPress={press}>
        <AppIcon name="wumbix-outline" size={24} color={TEXT_BLACK_SECONDARY} />
      </Touchable>
    </LoginGuard>
  );
}

/** Offers to follow the owner. A button that was shown stays after the user has followed them. */
function OwnerButton({ id, owner, followButtonHidden = true, ...props }: PostOwnerProps & { owner: UserSummary }) {
  const isOwn = useSelector((state: RootState) => selectUserId(state) === owner.id);
  const isFollowing = useSelector((state: RootState) => {
    // The contact in the store wins over the summary inside the post, which may be older. The
    // summary is used only if there is no contact at all: a contact without `following` counts as
    // not followed, even if the summary says otherwise.
    const { following } = selectContacts(state)?.get(owner.id) ?? owner;
    return Boolean(following);
  });
  // `useState` keeps the value of the first render. If the user follows the owner here,
  // `isFollowing` becomes true but `canFollow` stays true, so the button remains and can undo the
  // step. If the owner was already followed at mount, the chat button is used and stays, even
  // after unfollowing elsewhere.
  const [canFollow] = useState(!followButtonHidden && !isFollowing);
  if (!owner.id || isOwn) return null;
  // `followButtonHidden` is checked again because `canFollow` is frozen: a caller that hides the
  // button later still gets its way.
  if (canFollow && !followButtonHidden) return <FollowButton ownerId={owner.id} isFollowing={isFollowing} />;
  return props.chatButtonHidden ? null : <ChatButton id={id} ownerId={owner.id} componentId={props.componentId} />;
}

/**
 * The post id is handed over as `data`, so the caller's handler can be passed on as it is, without
 * a new closure for each post.
 */
function OptionsButton({ id, onShowOptions }: Required<Pick<FeedInfoProps, 'id' | 'onShowOptions'>>) {
  return (
    <LoginGuard>
      <Touchable accessibilityLabel={spokenLabels.options} hitSlop={12} data={id} onPress={onShowOptions}>
        <AppIcon name="more-vertical" size={20} color={TEXT_BLACK_SECONDARY} />
      </Touchable>
    </LoginGuard>
  );
}

/**
 * Extends the props of the whole post, because `PostOwner` passes them on unchanged to
 * `OwnerButton` and to the caller's `renderOptionButton`.
 */
interface PostOwnerProps extends FeedInfoProps {
  post: PostInfo;
  /** Id of the element with the name. */
  nameId: string;
}

/** Undefined unless the owner is live for everyone. */
function selectLiveStatus(state: RootState, ownerId = ''): string | undefined {
  // The user's own stream is left out, so their own posts get neither the live badge nor the live
  // avatar options.
  const stream = ownerId === selectUserId(state) ? undefined : selectChatCamStreamMap(state).get(ownerId);
  // A stream with another subscribe mode is treated like no stream, and the badge falls back to
  // the ordinary online status.
  return stream?.subscribeMode === 'anyone' ? getLiveStatus(stream) : undefined;
}

/** The author of a post, with time, place and audience. */
export function PostOwner(props: PostOwnerProps) {
  const { id, post, nameId, isOnOwnersPage, onShowAvatarOptions, onShowOptions, renderOptionButton } = props;
  const { owner, device, createdTimeMs } = post;
  const token = useSelector(selectToken);
  const name = useSelector((state: RootState) => selectPersonName(state, owner?.id, owner?.name));
  const liveStatus = useSelector((state: RootState) => selectLiveStatus(state, owner?.id));
  const showAvatarOptions = useOperation('showAvatarOptions');
  const openUserPage = useOperation('openUserPage');
  // Must stay below the hooks, since React needs the same hooks in the same order on each render.
  if (!owner || !name) return null;

  // Undefined on the owner's own page, where opening it again would lead nowhere new, and for
  // owners without an id.
  const openPage = owner.id && !isOnOwnersPage ? () => void openUserPage({ id: owner.id }) : undefined;
  // The avatar press is chosen in this order: live options if the owner is live, then the caller's
  // handler, then `openPage`. If all three are missing, the avatar gets no press handler.
  const pressAvatar = liveStatus ? () => void showAvatarOptions(owner.id) : onShowAvatarOptions;
  // Only a device record is turned into a name. With any other value, the time stands alone.
  const deviceName = typeof device === 'object' ? deviceToString(device) : undefined;
  // A live status replaces the online status in the badge and makes it larger, 14 instead of 10.
  // It also brings up the badge for an owner who has no online status.
  return (
    <View style={styles.row}>
      <View>
        <UserAvatar userId={owner.id} token={token} changeKey={owner.revision} onPress={pressAvatar ?? openPage} />
        {owner.onlineStatus || liveStatus ? (
          <OnlineBadge
            status={liveStatus ?? owner.onlineStatus?.status}
            lastOnline={owner.onlineStatus?.lastOnline}
            connect={owner.connect}
            isFriend={owner.isFriend}
            height={liveStatus ? 14 : 10}
            limitOfflineTime={0}
            style={styles.badge}
          />
        ) : null}
      </View>
      <View style={styles.middle}>
        <View style={styles.texts}>
          <View id={nameId}>
            <UserName userId={owner.id} name={name} numberOfLines={2} style={styles.name} disabled={isOnOwnersPage} />
          </View>
          <View style={styles.line}>
            <TimeText time={createdTimeMs} initExpanded={false} style={styles.time}>
              {deviceName ? <Text style={styles.time}> · {toInlineText(deviceName)}</Text> : null}
            </TimeText>
            <VisibilityIcon scope={post.scope} visibility={post.visibility} style={styles.visibility} />
          </View>
        </View>
        <OwnerButton {...props} owner={owner} />
      </View>
      {onShowOptions ? <OptionsButton id={id} onShowOptions={onShowOptions} /> : renderOptionButton?.(props)}
    </View>
  );
}

/** With less room, the button goes below the name. */
const LEAST_NAME_WIDTH = 84;

/**
 * `badge` is placed absolutely in the corner of the view around the avatar, so the two must keep
 * sharing that view. In `middle`, the texts claim 84 before wrapping is decided: a button 100 wide
 * stays beside them only if the row has at least 184 plus the gap. After that the texts grow into
 * the remaining space.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, padding: 12 },
  badge: { position: 'absolute', right: 0, bottom: 0 },
  middle: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: MARGIN_H, rowGap: MARGIN_V },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: LEAST_NAME_WIDTH },
  name: { ...FLATTEN_STYLES.subtitle1Text, ...FONT_WEIGHT_500_STYLE, lineHeight: 20, color: TEXT_BLACK_PRIMARY },
  line: { flexDirection: 'row', alignItems: 'center', minHeight: 18 },
  time: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
  visibility: { marginLeft: 6 },
  // keeps the buttons' touch margins from being cut off
  follow: { flexDirection: 'row', gap: 6, paddingHorizontal: 10, overflow: 'visible' },
  followText: { ...FLATTEN_STYLES.buttonText, letterSpacing: 0.25 },
});
