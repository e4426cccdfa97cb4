/*
 * Picks the single line under a conversation's name. Typing comes first, then the avatars of
 * others who have a group open, and otherwise a text. That text is the partner's presence in a
 * private conversation or a member count elsewhere, and each case has a fallback label, so the
 * text is never missing. The typing and active users come from the conversation record, while the
 * presence comes from the partner's contact.
 */
import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import { TypingIndicator } from 'common-components/chat/TypingIndicator';
import { AvatarGroup } from 'common-components/people/AvatarGroup';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { useMinuteTick } from 'common-components/time/minuteTicker';
import { currentTime } from 'platform/clock';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import * as domain from 'zelto-app-base/model/domain';
import { getLastOnlineTimeInMs } from 'zelto-app-base/model/names';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import type { Contact } from 'zelto-app-base/people/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import { commonHints, commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { getTimeAgoString } from 'zelto-app-base/strings/relativeTime';

/** For longer absences the time isn't shown. */
const LONGEST_ABSENCE = 3 * domain.TIME_DAY;

/**
 * A count that isn't positive gives undefined rather than "0 members", so that callers can use ??
 * to put a label in its place.
 */
const countMembers = (count: number) => (count > 0 ? `${count} ${commonLabels.members.toLowerCase()}` : undefined);

/** Online status of a person. Undefined for strangers or if unknown. */
function describePresence(contact: Contact, isSeeing: boolean): string | undefined {
  if (!contact.connect && !contact.isFriend) return undefined;
  // Having this chat open outranks the stored online status, so it shows even if that status says
  // offline.
  if (isSeeing) return commonSentences.isSeeing;
  const status = contact.onlineStatus?.status;
  if (status === domain.STATUS_ONLINE) return commonLabels.online;
  const leftAt = getLastOnlineTimeInMs(contact);
  // An offline status without a usable time, or a status that is neither online nor offline, says
  // nothing certain, so the caller falls back to its hint.
  if (status !== domain.STATUS_OFFLINE || !leftAt) return undefined;
  // This is negative if the recorded time lies ahead of the local clock. The first comparison
  // below then catches it, so no time in the future is printed.
  const absence = currentTime() - leftAt;
  if (absence <= domain.TIME_MIN) return commonSentences.justOnlineRecently;
  // The limit is inclusive: exactly three days still gives "Online 3 days ago", and one
  // millisecond more gives "Offline".
  return absence <= LONGEST_ABSENCE ? `${commonLabels.online} ${getTimeAgoString(leftAt)}` : commonLabels.offline;
}

function describe({ conversationType, members, noMembers, activeUsers }: ConversationInfo, partner?: Contact): string {
  // The number comes from the loaded members here, while the groups and rooms below use the stored
  // noMembers.
  if (conversationType === domain.CONVERSATION_TYPE_MENTION) return countMembers(members.size) ?? commonLabels.appName;
  if (isRooms(conversationType)) return countMembers(noMembers) ?? commonLabels.appName;
  if (conversationType === domain.CONVERSATION_TYPE_GROUPS) return countMembers(noMembers) ?? commonLabels.chatGroup;
  // Without a partner the left side is undefined, just as when the presence is unknown, so both
  // end in the hint.
  return (partner && describePresence(partner, activeUsers.has(partner.id))) ?? commonHints.touchToViewProfile;
}

interface ConversationSubtitleProps {
  conversation: ConversationInfo;
  /** The partner in a private conversation, if known. */
  partner?: Contact;
  color: string;
}

/** The online status and activity of the others, or the number of members. */
export function ConversationSubtitle({ conversation, partner, color }: ConversationSubtitleProps) {
  const userId = useSelector(selectUserId);
  const { conversationType, activeUsers, typingUsers } = conversation;
  // Only the text for an offline partner depends on the clock, so the ticker is needed only then.
  // The hook has to stay above the early returns, since React requires the same hooks in each
  // render.
  useMinuteTick(partner?.onlineStatus?.status === domain.STATUS_OFFLINE);

  const isGroup = conversationType === domain.CONVERSATION_TYPE_GROUPS;
  // Rooms and mentions skip this branch, so typing there leaves the member count in place.
  if (typingUsers.size && (isGroup || conversationType === domain.CONVERSATION_TYPE_PM)) {
    return <TypingIndicator typingUsers={typingUsers} isChatGroup={isGroup} textStyle={[styles.text, { color }]} />;
  }
  // The user's own id is removed, so a group that nobody else has open shows its member count
  // instead of the user's own avatar.
  const seeingIds = isGroup ? Array.from(activeUsers.keys()).filter((id) => id !== userId) : [];
  if (seeingIds.length) {
    return <AvatarGroup ids={seeingIds} avatarSize={16} outerThick={1} overlapSize={-1} style={styles.avatars} />;
  }
  return (
    <Text numberOfLines={1} style={[styles.text, { color }]}>
      {describe(conversation, partner)}
    </Text>
  );
}

const styles = StyleSheet.create({
  avatars: { marginTop: 2 },
  text: { ...FLATTEN_STYLES.captionText, lineHeight: 17 },
});
