/*
 * Draws the picture of one conversation: the partner's avatar if a partner id is passed, otherwise
 * that of the group, with a badge in the corner for live or online status. The component reads
 * token, contact revision and presence from the store with separate selectors. The presence comes
 * from a walk through the members and is spread straight into the badge.
 */
import { StyleSheet, View } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { GroupAvatar } from 'common-components/chat/GroupAvatar';
import { OnlineBadge } from 'common-components/people/OnlineBadge';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { AVATAR_SIZE_CONVERSATION } from 'common-components/theme/dimensions';
import { getLiveStatus } from 'zelto-app-base/live/model/presence';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { CONVERSATION_TYPE_PM, STATUS_ONLINE, TIME_DAY } from 'zelto-app-base/model/domain';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import type { OnlineStatus } from 'zelto-app-base/people/state';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

interface Presence extends OnlineStatus {
  height: number;
}

/**
 * The status of the first other member who is live or online. In a private conversation also that of an offline
 * partner.
 */
function selectPresence(state: RootState, { members, conversationType }: ConversationInfo): Presence | undefined {
  const userId = selectUserId(state);
  const contacts = selectContacts(state);
  const streams = selectChatCamStreamMap(state);
  for (const id of members.keys()) {
    // Skips the user, whose own status would otherwise count as a sign of life in the
    // conversation.
    if (id === userId) continue;
    // For one member live goes before online. Between members the map order decides, so an online
    // member who comes earlier ends the search before a later live one is reached.
    const liveStatus = getLiveStatus(streams.get(id));
    if (liveStatus) return { status: liveStatus, height: 22 };
    const presence = contacts?.get(id)?.onlineStatus;
    // In a group an offline member doesn't end the loop: with the first offline and the second
    // online, the second is taken.
    if (presence && (conversationType === CONVERSATION_TYPE_PM || presence.status === STATUS_ONLINE)) {
      return { ...presence, height: 18 };
    }
  }
  return undefined;
}

interface ConversationAvatarProps {
  conversation: ConversationInfo;
  /** The other person in a private conversation. */
  partnerId: string | undefined;
}

/** The picture of a conversation with an online or live badge. */
export function ConversationAvatar({ conversation, partnerId }: ConversationAvatarProps) {
  const token = useSelector(selectToken);
  // Selects just the revision, so that other changes to the contacts don't render the picture
  // again.
  const revision = useSelector((state: RootState) => selectContacts(state)?.get(partnerId ?? '')?.revision);
  // A new object is built at each call, so without shallowEqual every store change would render
  // the picture again.
  const presence = useSelector((state: RootState) => selectPresence(state, conversation), shallowEqual);
  return (
    <View>
      {partnerId ? (
        <UserAvatar userId={partnerId} token={token} changeKey={revision} size={AVATAR_SIZE_CONVERSATION} />
      ) : (
        <GroupAvatar
          groupId={conversation.id}
          changeKey={conversation.avatarUrl}
          name={conversation.title}
          token={token}
          size={AVATAR_SIZE_CONVERSATION}
          groupIconHidden={Boolean(presence)}
        />
      )}
      {presence ? <OnlineBadge {...presence} borderThick={2} limitOfflineTime={TIME_DAY} style={styles.presence} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({ presence: { position: 'absolute', right: 0, bottom: 0 } });
