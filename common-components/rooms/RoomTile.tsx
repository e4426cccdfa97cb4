/*
 * Draws one room as a square card: a picture with the title and some figures at its lower edge,
 * and a button in a corner for leaving a joined room. The tile gets an id and reads the room from
 * the store, then spreads the record into the smaller components, which select further values such
 * as the token or the unseen count on their own. Pressing the picture reports the id to the
 * parent, while leaving is handled here, after a confirmation.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { GroupAvatar } from 'common-components/chat/GroupAvatar';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { BADGE_COLOR, BLACK_50, BLACK_60, BLACK_95, BORDER, PRIMARY_DARK } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, BORDER_RADIUS_LARGE, MARGIN_H, MARGIN_V, RATIO_SQUARE } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { alert } from 'platform/dialogs';
import { Gradient } from 'platform/effects';
import { Image } from 'platform/images';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { getConversationBackgroundUrl, getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import { CONVERSATION_TYPE_USER_ROOMS } from 'zelto-app-base/model/domain';
import { shortenNumber, shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonAlertStrings, commonLabels, reactionStrings, spokenLabels } from 'zelto-app-base/strings/common';
import { CHATCAM_BRAND_NAME } from 'zelto-app-base/strings/names';

interface RoomTileProps {
  id: string;
  /**
   * Gets the tile's own id, so a parent can hand the same function to all its tiles and keep
   * `memo` effective.
   */
  onPress?(id: string): void;
  style?: StyleProp<ViewStyle>;
}

/** The room of a user has the id of its owner, and shows their picture. */
function Picture({ id, conversationType, backgroundUrl }: ConversationInfo) {
  const token = useSelector(selectToken);
  // Selects just the revision, so other changes to the contact don't draw the picture again. It is
  // undefined for an owner who isn't among the contacts.
  const revision = useSelector((state: RootState) => selectContacts(state)?.get(id)?.revision);
  // A missing background goes into the address function as it is, because
  // `encodeURIComponent(undefined)` would give the text "undefined". Without a token, no header is
  // sent at all.
  const uri =
    conversationType === CONVERSATION_TYPE_USER_ROOMS
      ? getUserAvatarUrl(id, null, revision)
      : getConversationBackgroundUrl(id, backgroundUrl && encodeURIComponent(backgroundUrl));
  return <Image source={{ uri, headers: token ? { 'X-ACCESS-TOKEN': token } : undefined }} style={FILL_FULL} />;
}

interface FigureProps {
  /** What is counted, for screen readers. */
  label: string;
  icon: ReactNode;
  /**
   * Must be a string, as it is also put into the spoken label. An element would be read there as
   * "[object Object]".
   */
  children: string;
  style?: ViewStyle;
}

function Figure({ label, icon, children, style }: FigureProps) {
  // The label joins the name and the number, since the icon alone tells a screen reader nothing.
  // With the label "Members" and the child "12" it is "Members: 12".
  return (
    <View role="img" aria-label={`${label}: ${children}`} style={[styles.figure, style]}>
      {icon}
      <Text style={styles.number}>{children}</Text>
    </View>
  );
}

function Figures({ id, noStreams, noMembers, likes = 0 }: ConversationInfo) {
  // Selecting the number rather than the thread means that a new message draws the figures again
  // only if the count changes. A room without a thread counts as 0.
  const unseenCount = useSelector((state: RootState) => selectMessageThreads(state).get(id)?.unseenCount ?? 0);
  // The member count is always shown, with "0" in place of an empty text. Streams, unseen messages
  // and likes appear only above zero, so a quiet room has a single figure.
  return (
    <View style={styles.figures}>
      {noStreams > 0 ? (
        <Figure label={CHATCAM_BRAND_NAME} icon={<AppIcon name="chatcam" size={14} color="white" />}>
          {shortenNumber(noStreams)}
        </Figure>
      ) : null}
      <Figure label={commonLabels.members} icon={<AppIcon name="friends" size={14} color="white" />}>
        {shortenNumber(noMembers) || '0'}
      </Figure>
      {unseenCount > 0 ? (
        <Figure label={spokenLabels.unseen} icon={<AppIcon name="wumbix" size={14} color="white" />} style={styles.unseen}>
          {shortenNumberWithPlusIndicator(unseenCount)}
        </Figure>
      ) : null}
      {likes > 0 ? (
        <Figure label={reactionStrings.likes} icon={<FontAwesome name="heart" size={14} color="white" />}>
          {shortenNumber(likes)}
        </Figure>
      ) : null}
    </View>
  );
}

function QuitButton({ id, title }: Pick<ConversationInfo, 'id' | 'title'>) {
  const quitRoom = useOperation('quitRoom');
  // Falls back to an empty text so that neither the question nor the spoken label contains
  // "undefined".
  const name = toInlineText(title) ?? '';
  // Only asks. The room is left when the second button is pressed, and the cancel button has no
  // handler, so it changes nothing.
  const press = () =>
    alert({
      title: commonAlertStrings.quitRoom.title,
      message: commonAlertStrings.formatString(commonAlertStrings.quitRoom.message, name),
      buttons: [
        { text: commonLabels.no, style: 'cancel' },
        { text: commonLabels.quit, onPress: () => void quitRoom({ roomId: id }) },
      ],
    });
  return (
    <Touchable accessibilityLabel={`${commonLabels.quitRoom}: ${name}`} style={styles.quit} onPress={press}>
      <AppIcon name="go-out" size={18} color="white" />
    </Touchable>
  );
}

/** A room with a button to enter it, or to leave it after joining. */
export const RoomTile = memo(function RoomTile({ id, onPress, style }: RoomTileProps) {
  const token = useSelector(selectToken);
  const room = useSelector((state: RootState) => selectConversations(state)?.get(id));
  // Keeps the given style, so that a room that has gone from the store still takes up its cell and
  // the other tiles in the row don't widen.
  if (!room) return <View style={style} />;
  // The quit button is a sibling of the large touchable, not its child, so pressing it doesn't
  // enter the room as well, and coming later it lies on top. The upper gradient ends in the colour
  // with which the lower one begins, which hides the seam between them. The rooms of users get no
  // group avatar, as their picture is already that of the owner.
  return (
    <View style={[styles.card, style]}>
      <Touchable soundEnabled hitSlop={null} style={styles.picture} onPress={() => onPress?.(id)}>
        <Picture {...room} />
        <Gradient colors={['transparent', BLACK_60]} style={styles.fade} />
        <Gradient colors={[BLACK_60, BLACK_95]} style={styles.texts}>
          <Text style={styles.title} numberOfLines={2}>
            {toInlineText(room.title)}
          </Text>
          <Figures {...room} />
        </Gradient>
        {room.conversationType === CONVERSATION_TYPE_USER_ROOMS ? null : (
          <View style={styles.avatar}>
            <GroupAvatar groupId={id} changeKey={room.avatarUrl} token={token} groupIconHidden size={AVATAR_SIZE_MEDIUM} />
          </View>
        )}
      </Touchable>
      {room.attending ? <QuitButton id={id} title={room.title} /> : null}
    </View>
  );
});

/**
 * The corners are rounded twice: on the card for its background and shadow, and on the picture,
 * which also clips its content. Clipping on the card itself would cut off the shadow on iOS. The
 * quit button is a circle because its radius of 14 is half of its size of 28.
 */
const styles = StyleSheet.create({
  card: { ...FLATTEN_STYLES.shadow3, borderRadius: BORDER_RADIUS_LARGE, backgroundColor: 'white' },
  picture: {
    aspectRatio: RATIO_SQUARE,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: PRIMARY_DARK,
  },
  // keeps the title readable on any picture
  fade: { height: 4 * MARGIN_V },
  texts: { gap: MARGIN_V / 2, paddingHorizontal: MARGIN_H, paddingBottom: MARGIN_V },
  title: { ...FLATTEN_STYLES.subtitle1Text, color: 'white', textAlign: 'center' },
  figures: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', columnGap: 1.5 * MARGIN_H },
  figure: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H / 2 },
  number: { fontSize: 13, color: 'white' },
  unseen: { paddingHorizontal: 6, borderRadius: 10, backgroundColor: BADGE_COLOR },
  avatar: {
    position: 'absolute',
    top: MARGIN_V,
    left: MARGIN_H,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: AVATAR_SIZE_MEDIUM,
    backgroundColor: 'white',
  },
  quit: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    top: MARGIN_V,
    right: MARGIN_H,
    width: 28,
    height: 28,
    borderRadius: 14,
    backgroundColor: BLACK_50,
  },
});
