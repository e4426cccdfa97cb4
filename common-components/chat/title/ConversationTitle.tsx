/*
 * Renders the top bar title of one conversation, following its record in the store. A mention
 * conversation gets a fixed label, a screen limited to one topic gets that topic's label, and
 * anything else gets a row with avatar, name, subtitle and buttons. ConversationTitle selects the
 * data and makes this choice, while Info makes the content pressable and Heading gives it its
 * accessible name. Mounting also requests a fresh profile of the partner, whose contact then
 * reaches the row through the store.
 */
import { memo, useEffect, useEffectEvent, useId, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { CommonEmitter } from 'common-components/chat/commonEmitter';
import { GroupAvatar } from 'common-components/chat/GroupAvatar';
import { ConversationMuteButton } from 'common-components/chat/NotificationButton';
import { RequestListButton } from 'common-components/chat/requests/RequestListButton';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { useOfferedOperation, useOperation } from 'common-components/registries';
import { PeopleTagSpan } from 'common-components/richText/PeopleTagSpan';
import { NAVIGATION_BAR_BUTTON_COLOR, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_400_STYLE, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { TopicLabel } from 'common-components/topics/TopicLabel';
import { Touchable } from 'common-components/touch/Touchable';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations, selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import { getConversationBackgroundUrl, getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import * as domain from 'zelto-app-base/model/domain';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ConversationSubtitle } from './ConversationSubtitle';

export interface ConversationTitleProps {
  conversationId: string;
  /** As known when the conversation was opened. */
  conversationType?: domain.ConversationType;
  /** The only topic shown on the screen, if any. */
  topicId?: string | null;
  /** Colour of the top bar. */
  tintColor?: string | null;
  /**
   * Lands on the outermost styled element of whichever form is shown: the row, the pressable
   * mention or the topic label.
   */
  style?: StyleProp<ViewStyle>;
}

/**
 * Shared by the avatars and the spinner that stands in for one, so the name doesn't shift when the
 * partner's contact arrives.
 */
const AVATAR_SIZE = 32;

interface InfoPress {
  onPress(): void;
}

/** What a press on the title does. In rooms it shows the members; elsewhere it opens the details, if possible. */
function useInfoPress({ conversationId, conversationType }: ConversationTitleProps): InfoPress | undefined {
  // Called before the branch although rooms don't use it, because hooks must run in the same order
  // in each render.
  const openChatDetail = useOfferedOperation('openChatDetail');
  if (isRooms(conversationType)) {
    // The conversation's id is the event name, so listeners hear only the conversation they
    // registered for. The type comes from the props rather than the store, so a caller that leaves
    // it out gets the details instead, even for a room.
    return { onPress: () => CommonEmitter.emit(conversationId, { conversationId, conversationType }) };
  }
  // If the operation isn't offered, the result is undefined and Info draws a plain view that
  // doesn't react to presses.
  return openChatDetail && { onPress: () => void openChatDetail({ conversationId }) };
}

interface InfoProps {
  press?: InfoPress;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

function Info({ press, style, children }: InfoProps) {
  // A touchable without an action would still present itself as something to press, so a plain
  // view with the same style takes its place.
  if (!press) return <View style={style}>{children}</View>;
  return (
    <Touchable {...press} activeOpacity={0.9} hitSlop={null} style={style}>
      {children}
    </Touchable>
  );
}

/**
 * Labelled only with the conversation's name, since the button inside also contains the status, which changes often.
 */
function Heading({ nameId, children }: { nameId?: string; children: ReactNode }) {
  // Without a nameId there is no explicit label, and the name comes from the content, as with a
  // topic label. With one, the id must be on an element inside the title.
  return (
    <View role="heading" aria-level={1} aria-labelledby={nameId} style={styles.heading}>
      {children}
    </View>
  );
}

interface RowProps {
  conversation: ConversationInfo;
  /** The partner in a private conversation. */
  partnerId?: string;
  /**
   * Undefined leaves the row's text and group avatar unpressable. The partner's avatar and the
   * buttons have presses of their own.
   */
  press?: InfoPress;
  style?: StyleProp<ViewStyle>;
}

interface NameProps {
  conversation: ConversationInfo;
  partner?: Contact;
}

/**
 * A private conversation is named after the partner's contact, not its title, so the name stays
 * empty until that contact is known.
 */
function Name({ conversation: { conversationType, title }, partner }: NameProps) {
  if (conversationType === domain.CONVERSATION_TYPE_PM) {
    return partner ? <PeopleTagSpan tagInfo={partner} disabled numberOfLines={1} style={styles.name} /> : null;
  }
  // Only groups get a substitute for a blank title. In a room the title is shown as it is.
  const isNameless = conversationType === domain.CONVERSATION_TYPE_GROUPS && isBlank(title);
  return (
    <Text numberOfLines={1} style={[styles.name, ONE_LINE_TEXT]}>
      {isNameless ? commonLabels.chatGroup : toInlineText(title)}
    </Text>
  );
}

function PartnerAvatar({ partner }: { partner?: Contact }) {
  const token = useSelector(selectToken);
  const openUserPage = useOperation('openUserPage');
  // The contact may arrive after the conversation does, so this holds the avatar's place
  // meanwhile.
  if (!partner) return <ActivityIndicator color={TEXT_BLACK_HINT_DISABLE} style={styles.avatar} />;
  // The revision is passed as the avatar's changeKey, so a new revision of the contact gives the
  // avatar a new key.
  const { id, revision } = partner;
  return (
    <UserAvatar userId={id} token={token} size={AVATAR_SIZE} changeKey={revision} onPress={() => void openUserPage({ id })} />
  );
}

function RoomAvatar({ conversation: { id, conversationType, title, avatarUrl } }: { conversation: ConversationInfo }) {
  const token = useSelector(selectToken);
  if (!isRooms(conversationType)) {
    // A group's avatar is found by its id, with avatarUrl serving only as the change key. Rooms
    // pass a finished address instead.
    return <GroupAvatar groupId={id} name={title} changeKey={avatarUrl} token={token} size={AVATAR_SIZE} />;
  }
  // a user's room has the same id as its owner
  const isOfUser = conversationType === domain.CONVERSATION_TYPE_USER_ROOMS;
  const uri = isOfUser ? getUserAvatarUrl(id) : getConversationBackgroundUrl(id);
  return <GroupAvatar uri={uri} name={title} size={AVATAR_SIZE} />;
}

/**
 * Lays out the avatar, the heading and the buttons. A partner's avatar stands outside the heading
 * because it has its own press, which opens the user's page. The avatar of a group or room lies
 * inside the pressable area and is hidden from screen readers, as the name beside it says the
 * same.
 */
function ConversationRow({ conversation, partnerId, press, style }: RowProps) {
  const partner = useSelector((state: RootState) => selectContacts(state)?.get(partnerId ?? ''));
  const isPrivate = conversation.conversationType === domain.CONVERSATION_TYPE_PM;
  // Connects the heading to the view around the name. A generated id keeps two titles on one page
  // from sharing a label.
  const nameId = useId();
  return (
    <View style={[styles.row, style]}>
      {isPrivate ? <PartnerAvatar partner={partner} /> : null}
      <Heading nameId={nameId}>
        <Info press={press} style={[styles.info, isPrivate && styles.besideAvatar]}>
          {isPrivate ? null : (
            <View aria-hidden>
              <RoomAvatar conversation={conversation} />
            </View>
          )}
          <View style={styles.texts}>
            <View id={nameId}>
              <Name conversation={conversation} partner={partner} />
            </View>
            <ConversationSubtitle conversation={conversation} partner={partner} color={NAVIGATION_BAR_BUTTON_COLOR} />
          </View>
        </Info>
      </Heading>
      {isRooms(conversation.conversationType) ? (
        <RequestListButton id={conversation.id} tintColor={NAVIGATION_BAR_BUTTON_COLOR} size={20} />
      ) : null}
      <ConversationMuteButton id={conversation.id} normalColor={TEXT_BLACK_HINT_DISABLE} />
    </View>
  );
}

/** The title of a conversation in the top bar. */
export const ConversationTitle = memo(function ConversationTitle(props: ConversationTitleProps) {
  const { conversationId, topicId, tintColor, style } = props;
  const conversation = useSelector((state: RootState) => selectConversations(state)?.get(conversationId));
  // Undefined when there is no partner to show, in which case nothing is requested below.
  const partnerId = useSelector((state: RootState) => selectPartnerId(state, conversationId));
  const getUserProfiles = useOperation('getUserProfiles');
  // An effect event reads the latest partnerId without being a dependency, so the effect can keep
  // its empty list and run once per mount. With the id as a dependency, it would request the
  // profile again at each change.
  const refreshPartner = useEffectEvent(() => {
    if (partnerId) void getUserProfiles({ ids: [partnerId], refresh: true });
  });
  useEffect(() => refreshPartner(), []);
  const press = useInfoPress(props);
  const nameId = useId();
  // This return has to stay below all the hooks. A conversation deleted while its screen is open
  // makes the title disappear at the next render.
  if (!conversation || conversation.status === domain.CONVERSATION_STATUS_DELETED) return null;

  // Used by the mention and topic forms only. The row keeps the fixed navigation bar colour
  // whatever the tint is.
  const color = getOpositeColor(tintColor, 'white', NAVIGATION_BAR_BUTTON_COLOR, NAVIGATION_BAR_BUTTON_COLOR);
  // Tested before the topic, so a topicId has no effect in a mention conversation.
  if (conversation.conversationType === domain.CONVERSATION_TYPE_MENTION) {
    return (
      <Heading nameId={nameId}>
        <Info press={press} style={style}>
          <Text id={nameId} numberOfLines={1} style={[styles.mention, { color }]}>
            {commonLabels.atSignYou}
          </Text>
          <ConversationSubtitle conversation={conversation} color={color} />
        </Info>
      </Heading>
    );
  }
  // The topic's label replaces the whole row, so there is no press on the title, no subtitle and
  // no mute button here.
  if (topicId) {
    return (
      <Heading>
        <TopicLabel id={topicId} reverse tintColor={color} fontSize={16} style={style} />
      </Heading>
    );
  }
  return <ConversationRow conversation={conversation} partnerId={partnerId} press={press} style={style} />;
});

/**
 * The shrinking parts let a long name be cut off within the row's maximum width instead of pushing
 * the buttons out. That width is computed once, when the module loads.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', maxWidth: DeviceInfo.screenWidth - 100 },
  avatar: { width: AVATAR_SIZE, height: AVATAR_SIZE },
  heading: { flexShrink: 1 },
  info: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, minHeight: 44 },
  besideAvatar: { marginLeft: MARGIN_H },
  texts: { flexShrink: 1 },
  name: { ...FLATTEN_STYLES.subtitle1Text, ...FONT_WEIGHT_400_STYLE, color: NAVIGATION_BAR_BUTTON_COLOR },
  mention: { ...FLATTEN_STYLES.h5Text, lineHeight: 26 },
});
