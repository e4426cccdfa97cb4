/*
 * Shows one member with their present activity and, in rooms, a tag for their role. The row
 * receives only ids and selects everything else from the store, so it follows typing and presence
 * by itself without the list being drawn again. Pressing it opens the options for that member.
 */
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { RoleTag } from 'common-components/chat/members/RoleTag';
import { ContactRow } from 'common-components/people/ContactRow';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { showMemberOptions } from 'zelto-app-base/chat/conversations/memberOptions';
import { isAdminRole, isModRole, isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonSentences } from 'zelto-app-base/strings/common';
import { DETAIL_ROW } from './DetailRow';

interface MemberRowProps {
  id: string;
  conversationId: string;
}

/** What the member is doing in the conversation right now. */
function selectPresence(state: RootState, { id, conversationId }: MemberRowProps): string | undefined {
  const conversation = selectConversations(state)?.get(conversationId);
  // Being active comes first: someone marked as typing but not as active shows nothing. Of those
  // who are active, a typing member is shown as typing, the others as seeing the conversation.
  if (!conversation?.activeUsers.has(id)) return undefined;
  return conversation.typingUsers.has(id) ? commonSentences.isTyping : commonSentences.isSeeing;
}

/** A member of a conversation, with a button for options. */
export function MemberRow(props: MemberRowProps) {
  const { id, conversationId } = props;
  const dispatch = useDispatch<Dispatch>();
  const isOwn = useSelector(selectUserId) === id;
  // The selector returns a text or undefined, which compare by value, so activity of other members
  // doesn't redraw this row.
  const presence = useSelector((state: RootState) => selectPresence(state, props));
  // Roles are looked up only in rooms. An admin of a group therefore gets no tag here.
  const roles = useSelector((state: RootState) => {
    const conversation = selectConversations(state)?.get(conversationId);
    return isRooms(conversation?.conversationType) ? lookUp(conversation?.managerMap ?? {}, id) : undefined;
  });
  // The user's own row can't be pressed, so there are no member options for oneself.
  return (
    <ContactRow
      id={id}
      disabled={isOwn}
      style={DETAIL_ROW}
      renderBelow={() => (presence ? <Text style={styles.presence}>{presence}</Text> : null)}
      onPress={() => dispatch(showMemberOptions(conversationId, id))}
    >
      {roles ? <RoleTag isAdmin={isAdminRole(roles)} isMod={isModRole(roles)} /> : null}
    </ContactRow>
  );
}

const styles = StyleSheet.create({
  presence: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
});
