import { memo } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { StyleSheet, View } from 'react-native';
import { PermissionRequestCard } from 'common-components/chat/requests/PermissionRequestCard';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BADGE_COLOR, PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_300_ITALIC_STYLE } from 'common-components/theme/styles';
import { REQUEST_TYPE_CONVERSATION_PERMISSION } from 'zelto-app-base/chat/conversations/requests/state';
import { lookUp } from 'zelto-app-base/model/lookUp';
import * as codes from 'zelto-app-base/model/messages';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { toInlineText } from 'zelto-app-base/model/text';
import { commonSentences } from 'zelto-app-base/strings/common';
import { TopicEvent } from './TopicEvent';

/** What an event was about, by its code. Anything may be missing. */
export interface SystemMessageData {
  /** Who did it. */
  owner?: string;
  addedMember?: string;
  removedMember?: string;
  otherMember?: string;
  /** Of the group or the topic. */
  title?: string;
  topicId?: string;
  color?: string;
  oldTitle?: string;
  oldColor?: string;
  /** What permissions are asked for by. */
  requestId?: string;
}

export interface SystemMessageProps {
  code?: string;
  data?: SystemMessageData;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  onTopicPress?(topicId: string): void;
}

interface Line {
  text: Exclude<keyof typeof commonSentences, 'setLanguage' | 'formatString'>;
  /** What stands in the places of the text. */
  fill(data: SystemMessageData): string[];
  needsOwner?: boolean;
  color?: string;
  /** Whether the names lead nowhere. */
  disabled?: boolean;
}

/** Names are drawn as the user knows the people now. */
const nameOf = (id?: string) => encodePeopleTag({ id });

const byOwner = ({ owner }: SystemMessageData) => [nameOf(owner)];

const LINES: Partial<Record<string, Line>> = {
  [codes.MESSAGE_SYSTEM_ADD_MEMBER]: {
    text: 'someOneAddSomeOneToGroup',
    fill: ({ addedMember, owner }) => [nameOf(addedMember), nameOf(owner)],
    color: PRIMARY_DARK,
  },
  [codes.MESSAGE_SYSTEM_REMOVE_MEMBER]: {
    text: 'someOneRemoveSomeOneFromGroup',
    fill: ({ removedMember, owner }) => [nameOf(removedMember), nameOf(owner)],
    disabled: true,
  },
  [codes.MESSAGE_SYSTEM_MEMBER_QUIT]: { text: 'someOneQuitChatGroup', fill: byOwner, disabled: true },
  [codes.MESSAGE_SYSTEM_PROMOTE_ADMIN]: {
    text: 'someOneMakeSomeOneAsAdmin',
    fill: ({ otherMember, owner }) => [nameOf(otherMember), nameOf(owner)],
    color: BADGE_COLOR,
  },
  [codes.MESSAGE_SYSTEM_DEMOTE_ADMIN]: {
    text: 'someOneDemoteSomeOne',
    fill: ({ otherMember, owner }) => [nameOf(otherMember), nameOf(owner)],
    disabled: true,
  },
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND]: {
    text: 'someOneChangedChatBackground',
    fill: byOwner,
    needsOwner: true,
  },
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR]: { text: 'someOneChangedChatAvatar', fill: byOwner, needsOwner: true },
  [codes.MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE]: {
    text: 'someOneChangedChatGroupName',
    fill: ({ owner, title }) => [nameOf(owner), toInlineText(title) ?? ''],
    needsOwner: true,
  },
};

/** Something that happened in a conversation. What this version doesn't know, or can't tell, isn't drawn. */
export const SystemMessage = memo(function SystemMessage({ code, data, style, textStyle, onTopicPress }: SystemMessageProps) {
  if (!data) return null;
  if (code === codes.MESSAGE_SYSTEM_REQUEST_PERMISSIONS) {
    const { owner, requestId } = data;
    if (!owner || !requestId) return null;
    return <PermissionRequestCard {...{ requestId, style }} requestType={REQUEST_TYPE_CONVERSATION_PERMISSION} />;
  }
  const line = lookUp(LINES, code);
  if (!line) return <TopicEvent {...{ code, data, style, onTopicPress }} />;
  if (line.needsOwner && !data.owner) return null;
  return (
    <View style={style}>
      <RichContentText
        content={commonSentences.formatString(commonSentences[line.text], ...line.fill(data))}
        disabled={line.disabled}
        style={[styles.text, { color: line.color ?? TEXT_BLACK_SECONDARY }, textStyle]}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  text: { ...FLATTEN_STYLES.captionText, ...FONT_WEIGHT_300_ITALIC_STYLE, textAlign: 'center' },
});
