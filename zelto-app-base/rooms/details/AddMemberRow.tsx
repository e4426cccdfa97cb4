/*
 * Turns a choice in the contact picker into an invitation. The picker wraps the row's icon and
 * title and stays open after submitting, so the invitation itself drives it through the ref:
 * loading on, request, loading off, and closing only on success.
 */
import { useMemo, useRef } from 'react';
import { useDispatch } from 'react-redux';
import { ContactPicker, type ContactPickerHandle } from 'common-components/chat/pickers/ContactPicker';
import { ContactFilters } from 'common-components/chat/pickers/contacts';
import { Ionicons } from 'common-components/icons/iconSets';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { inviteConversation } from 'zelto-app-base/chat/conversations/members';
import { openChat } from 'zelto-app-base/chat/openers';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import type { Contact } from 'zelto-app-base/people/state';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { DETAIL_ROW, DetailFace } from './DetailRow';

const INVITED = [ContactFilters.FRIENDS, ContactFilters.ACQUAINTANCES];

/** Lets the user add people. For a private conversation this creates a new group. */
export function AddMemberRow({ conversation: { id, members } }: { conversation: ConversationInfo }) {
  const dispatch = useDispatch<Dispatch>();
  const picker = useRef<ContactPickerHandle>(null);
  // These people are already in the conversation, so the picker leaves them out. The array stays
  // the same object until the member map is replaced.
  const present = useMemo(() => Array.from(members.values()), [members]);

  async function invite(contacts: Contact[]) {
    // An empty choice sends nothing and leaves the picker open.
    if (!contacts.length) return;
    picker.current?.setLoading(true);
    const userIds = contacts.map((contact) => contact.id);
    const conversation = await dispatch(inviteConversation(id, userIds));
    // after a failure, the user can try again with the same people
    picker.current?.setLoading(false);
    if (!conversation) return;
    picker.current?.dismiss();
    // A different id means that a new group came out of the invitation, so its chat is opened.
    // When people join the existing group the id is unchanged and the user stays here.
    if (conversation.id !== id) dispatch(openChat({ conversationId: conversation.id }));
  }
  return (
    <ContactPicker
      ref={picker}
      filters={INVITED}
      excludedContacts={present}
      dismissOnSubmit={false}
      style={DETAIL_ROW}
      onSelectContacts={(contacts) => void invite(contacts)}
    >
      <DetailFace
        icon={<Ionicons name="ios-add-circle-outline" size={24} color={TEXT_BLACK_SECONDARY} />}
        title={commonLabels.addMember}
      />
    </ContactPicker>
  );
}
