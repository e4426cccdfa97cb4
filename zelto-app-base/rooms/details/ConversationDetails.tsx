/*
 * Draws a conversation's details as one list: the members are its rows, and everything above and
 * below them is its header and footer. The outer component picks the conversation from the store
 * and shows a spinner while it is absent or a notice once it is deleted. Otherwise the kind of
 * conversation and the user's permissions and roles decide which parts appear.
 */
import { useCallback, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { BOTTOM_GAP } from 'common-components/theme/dimensions';
import { FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import { sortByRank } from 'zelto-app-base/chat/conversations/model/memberOrder';
import { hasConversationPermission, isAdminOrSuperVisorRole, isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations, selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import { EndedConversation } from 'zelto-app-base/chat/screens/EndedConversation';
import * as domain from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ConversationInfo, ConversationMember } from 'zelto-app-base/model/records';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { AddMemberRow } from './AddMemberRow';
import { BlockButton, DismissButton } from './EndButtons';
import { GroupHead, PartnerHead } from './Head';
import { MemberRow } from './MemberRow';
import { isCut, SectionTitle, shownRows, ViewAllRow } from './Section';
import { AutoplayRow, MuteRow, ProfileRow } from './SettingRows';
import { TopicSection } from './TopicSection';

interface PartProps {
  conversation: ConversationInfo;
  /** Id of the screen. */
  componentId: string;
}

const isPrivate = ({ conversationType }: ConversationInfo) => conversationType === domain.CONVERSATION_TYPE_PM;
const isGroup = ({ conversationType }: ConversationInfo) => conversationType === domain.CONVERSATION_TYPE_GROUPS;

/** The part above the members. */
function Start({ conversation, componentId }: PartProps) {
  const partnerId = useSelector((state: RootState) => selectPartnerId(state, conversation.id));
  // True for private conversations and groups. Rooms get neither the mute row nor the invitation
  // row, even if the user has the permission to add members.
  const isClosed = isPrivate(conversation) || isGroup(conversation);
  const canInvite = isClosed && hasConversationPermission(conversation, domain.USER_PERMISSION_ADD_MEMBER);
  return (
    <>
      {isPrivate(conversation) ? <PartnerHead partnerId={partnerId} /> : <GroupHead conversation={conversation} />}
      {isPrivate(conversation) ? <ProfileRow partnerId={partnerId} componentId={componentId} /> : null}
      {isClosed ? <MuteRow conversation={conversation} /> : null}
      <AutoplayRow conversationId={conversation.id} />
      <SectionTitle text={`${conversation.noMembers} ${commonLabels.members}`} />
      {canInvite ? <AddMemberRow conversation={conversation} /> : null}
    </>
  );
}

/** The part below the members. */
function End({ conversation, componentId }: PartProps) {
  const { id, conversationType, managerMap } = conversation;
  const partnerId = useSelector((state: RootState) => selectPartnerId(state, id));
  // Looks up the roles of the current user, not of the partner. They matter only outside private
  // conversations, which never show the dismiss button.
  const isAdministrator = isAdminOrSuperVisorRole(lookUp(managerMap, useSelector(selectUserId)));
  return (
    <>
      {isRooms(conversationType) ? null : <TopicSection conversation={conversation} />}
      {isPrivate(conversation) ? <BlockButton partnerId={partnerId} /> : null}
      {isAdministrator && !isPrivate(conversation) ? <DismissButton conversationId={id} componentId={componentId} /> : null}
    </>
  );
}

/**
 * A component of its own, because its hooks need a loaded conversation and couldn't follow the
 * early returns of ConversationDetails.
 */
function Details({ conversation, componentId }: PartProps) {
  const { id, conversationType, members, managerMap } = conversation;
  // Nothing sets this back to true, so an expanded list stays expanded until the component is
  // mounted again.
  const [isCollapsed, setCollapsed] = useState(true);
  // The latest members come first, then managers are moved ahead. If lan, minh, quan and hoa
  // joined in this order, with lan as admin and minh as mod, the list starts with lan, minh, hoa.
  // Array.from makes a copy, so sorting in place leaves the map in the store alone.
  const sorted = useMemo(() => {
    const latestFirst = Array.from(members.values()).sort((one, other) => other.joinedTime - one.joinedTime);
    return sortByRank(latestFirst, managerMap);
  }, [members, managerMap]);
  // Cutting after sorting keeps managers and the latest members visible in the short list.
  const shown = useMemo(() => shownRows(sorted, isCollapsed), [sorted, isCollapsed]);
  // A row gets only ids and reads the rest from the store, so this function can stay the same
  // while people type, come and go.
  const renderItem = useCallback((member: ConversationMember) => <MemberRow id={member.id} conversationId={id} />, [id]);
  // A mention has just a title and its members, without settings or end buttons. Its title counts
  // the members at hand: with 2 of them and a noMembers of 9 it says 2, where other kinds would
  // say 9.
  const isMention = conversationType === domain.CONVERSATION_TYPE_MENTION;
  const part = { conversation, componentId };
  return (
    <List
      data={shown}
      keyOf={(member) => member.id}
      renderItem={renderItem}
      estimatedItemSize={52}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      ListHeaderComponent={isMention ? <SectionTitle text={`${members.size} ${commonLabels.members}`} /> : <Start {...part} />}
      ListFooterComponent={
        <View style={styles.end}>
          {isCut(sorted, isCollapsed) ? <ViewAllRow onPress={() => setCollapsed(false)} /> : null}
          {isMention ? null : <End {...part} />}
        </View>
      }
    />
  );
}

/** The details and settings of a conversation. */
export function ConversationDetails({ id, componentId }: { id: string; componentId: string }) {
  const conversation = useSelector((state: RootState) => selectConversations(state)?.get(id));
  if (!conversation) {
    return (
      <View style={FULL_FLEX_CENTER_ALL}>
        <ActivityIndicator color={TEXT_BLACK_HINT_DISABLE} />
      </View>
    );
  }
  // Checked before drawing any details, so a conversation deleted while this page is open gives
  // way to the notice.
  if (conversation.status === domain.CONVERSATION_STATUS_DELETED) {
    return <EndedConversation reason={sentences.conversationIsDeleted} />;
  }
  return <Details conversation={conversation} componentId={componentId} />;
}

const styles = StyleSheet.create({ end: { paddingBottom: BOTTOM_GAP } });
