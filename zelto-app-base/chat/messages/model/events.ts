import * as codes from 'zelto-app-base/model/messages';
import { encodePeopleTag, PEOPLE_TAG_CLOSE_CHAR, PEOPLE_TAG_OPEN_CHAR } from 'zelto-app-base/model/peopleTags';
import { toInlineText } from 'zelto-app-base/model/text';
import type { commonSentences } from 'zelto-app-base/strings/common';

type Sentences = typeof commonSentences;
export type SentenceName = { [Name in keyof Sentences]: Sentences[Name] extends string ? Name : never }[keyof Sentences];

/** For each event, the name of its sentence and the data fields that fill its placeholders. */
export const EVENTS: Readonly<Record<string, readonly [sentence: SentenceName, ...fields: string[]]>> = {
  [codes.MESSAGE_SYSTEM_REMOVE_MEMBER]: ['someOneRemoveSomeOneFromGroup', 'removedMember', 'owner'],
  [codes.MESSAGE_SYSTEM_MEMBER_QUIT]: ['someOneQuitChatGroup', 'owner'],
  [codes.MESSAGE_SYSTEM_PROMOTE_ADMIN]: ['someOneMakeSomeOneAsAdmin', 'otherMember', 'owner'],
  [codes.MESSAGE_SYSTEM_DEMOTE_ADMIN]: ['someOneDemoteSomeOne', 'otherMember', 'owner'],
  [codes.MESSAGE_SYSTEM_ADD_MEMBER]: ['someOneAddSomeOneToGroup', 'addedMember', 'owner'],
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND]: ['someOneChangedChatBackground', 'owner'],
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR]: ['someOneChangedChatAvatar', 'owner'],
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE]: ['someOneChangedChatGroupName', 'owner', 'title'],
  [codes.MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE]: ['someOneChangedTopicTitle', 'owner'],
  [codes.MESSAGE_SYSTEM_CREATED_TOPIC]: ['someOneCreateTopic', 'owner'],
  [codes.MESSAGE_SYSTEM_DELETED_TOPIC]: ['someOneDeleteTopic', 'owner'],
};

/** Removes mention marks, so that a title can't create a fake mention. */
const toPlainText = (text: string) =>
  toInlineText(text.replaceAll(PEOPLE_TAG_OPEN_CHAR, '').replaceAll(PEOPLE_TAG_CLOSE_CHAR, ''));

/** People are inserted as mentions, so that they show under the name the user knows. */
export const fillIn = (field: string, value?: string) =>
  field === 'title' ? toPlainText(value ?? '') : encodePeopleTag({ id: value });
