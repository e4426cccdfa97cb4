/*
 * Draws the large picture and the name at the top of the details page, for a partner or for a
 * group or room. The partner's version only displays. The group's version turns the name into a
 * rename dialog and lays an edit button over the picture if the user has the permission. Both
 * edits go through the store, from which the new title and picture address come back.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { MediaPickerButton, type PickedMedia } from 'common-components/composer/MediaPickerButton';
import { TextInputDialog } from 'common-components/forms/TextInputDialog';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { BLACK_5, BLACK_60, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Image } from 'platform/images';
import { hasConversationPermission, isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { updateConversationInfo } from 'zelto-app-base/chat/conversations/operations';
import { getGroupAvatarUrl } from 'zelto-app-base/model/addresses';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { USER_PERMISSION_EDIT_CONVERSATION } from 'zelto-app-base/model/domain';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectShownName } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { changeConversationPicture } from './operations';

/**
 * Read once when the module loads. It is both the size requested for pictures and the greatest
 * width at which a group's picture is drawn.
 */
const PICTURE_SIZE = DeviceInfo.screenWidth;

/** Picture and name of the partner in a private conversation. Hidden while their profile is unknown. */
export function PartnerHead({ partnerId }: { partnerId?: string }) {
  const partner = useSelector((state: RootState) => selectContacts(state)?.get(partnerId ?? ''));
  const name = useSelector((state: RootState) => selectShownName(state, partnerId));
  const token = useSelector(selectToken);
  if (!partner) return null;
  // The contact's revision serves as the avatar's change key, so a new revision reaches the avatar
  // even though the user id stays the same.
  return (
    <View style={styles.head}>
      <UserAvatar userId={partnerId} token={token} size={PICTURE_SIZE} shape="rect" changeKey={partner.revision} />
      <View style={styles.nameRow}>
        <Text role="heading" aria-level={2} style={styles.name}>
          {name}
        </Text>
      </View>
    </View>
  );
}

/**
 * While a picture is being changed, a spinner takes the button's place, so a second change can't
 * be started meanwhile.
 */
function PictureButton({ conversationId }: { conversationId: string }) {
  const dispatch = useDispatch<Dispatch>();
  const [isBusy, setBusy] = useState(false);
  // Only the first picked item counts. An empty selection, or an item without a url, ends here
  // without a request.
  async function change([picture]: PickedMedia[]) {
    if (!picture?.url) return;
    setBusy(true);
    await dispatch(changeConversationPicture(conversationId, picture));
    setBusy(false);
  }
  if (isBusy) {
    return (
      <View style={styles.button}>
        <ActivityIndicator color="white" />
      </View>
    );
  }
  return (
    <MediaPickerButton cropping accessibilityLabel={commonLabels.edit} style={styles.button} onPickMedias={change}>
      <ButtonText text={commonLabels.edit} color="white" />
    </MediaPickerButton>
  );
}

/** Picture and name of a group or room. Members with the permission can change them. */
export function GroupHead({ conversation }: { conversation: ConversationInfo }) {
  const { id, conversationType, title, avatarUrl } = conversation;
  const dispatch = useDispatch<Dispatch>();
  const token = useSelector(selectToken);
  const avatarChangeKey = useSelector((state: RootState) => state.mediaState.avatarChangeKey);
  // Decides on three things together: the edit button, the rename dialog and whether the name is
  // marked as a heading.
  const isEditable = hasConversationPermission(conversation, USER_PERMISSION_EDIT_CONVERSATION);

  // Joins the app-wide change key and the group's own picture address, so a change in either gives
  // a different text. With 3 and "a/b", "3 a/b" is encoded as "3%20a%2Fb", which keeps the space
  // and slash from breaking the address.
  const uri = getGroupAvatarUrl(id, PICTURE_SIZE, encodeURIComponent(`${avatarChangeKey} ${avatarUrl ?? ''}`));
  // Only shown in place of a blank title. The rename dialog gets the real title, so an untitled
  // group starts with an empty field and the default can't be saved by accident.
  const defaultTitle = isRooms(conversationType) ? commonLabels.chatRoom : commonLabels.chatGroup;
  const name = (
    // screen readers ignore headings inside buttons
    <Text {...(isEditable ? {} : { role: 'heading', 'aria-level': 2 })} style={styles.name}>
      {isBlank(title) ? defaultTitle : toInlineText(title)}
    </Text>
  );
  // Blank input is ignored and the old title stays; otherwise surrounding spaces are dropped, so "
  // Tea " is sent as "Tea". The new name appears before the service has answered and the old one
  // returns if it refuses. Both happen in the store, so nothing needs undoing here.
  function rename(changed: string) {
    if (!isBlank(changed)) void dispatch(updateConversationInfo(id, { title: changed.trim() }));
  }
  // Using the address as key mounts a new image whenever it changes, so the old picture isn't
  // carried over. The token header is left out entirely while there is no token.
  return (
    <View style={styles.head}>
      <View style={styles.picture}>
        <Image
          key={uri}
          source={{ uri, headers: token ? { 'X-ACCESS-TOKEN': token } : undefined }}
          resizeMode="cover"
          style={StyleSheet.absoluteFill}
        />
        {isEditable ? <PictureButton conversationId={id} /> : null}
      </View>
      {isEditable ? (
        <TextInputDialog
          titleDialog={commonLabels.changeGroupName}
          initText={title ?? ''}
          hitSlop={null}
          style={styles.nameRow}
          onGetText={rename}
        >
          {name}
          <MaterialCommunityIcons name="square-edit-outline" size={24} color={TEXT_BLACK_SECONDARY} />
        </TextInputDialog>
      ) : (
        <View style={styles.nameRow}>{name}</View>
      )}
    </View>
  );
}

/**
 * The picture is a centred square, never wider than PICTURE_SIZE: with a size of 400, a parent 300
 * wide gives 300 by 300, one 900 wide gives 400 by 400. The image fills it absolutely, which
 * leaves the edit button centred on top.
 */
const styles = StyleSheet.create({
  head: { backgroundColor: 'white' },
  picture: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: '100%',
    maxWidth: PICTURE_SIZE,
    aspectRatio: 1,
    alignSelf: 'center',
    backgroundColor: BLACK_5,
  },
  button: {
    ...FLATTEN_STYLES.centerAllContainer,
    minWidth: 88,
    minHeight: 44,
    paddingHorizontal: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_HUGE,
    backgroundColor: BLACK_60,
  },
  nameRow: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    minHeight: 56,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: MARGIN_V,
  },
  name: { ...FLATTEN_STYLES.h5Text, flex: 1, color: TEXT_BLACK_PRIMARY },
});
