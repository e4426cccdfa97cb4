/*
 * Shows a pill in a chat while at least one other member has a public livecam running, and leads
 * to the player. The list of streamers is derived from the conversation's members and the stream
 * map in the store, and it decides what happens: with no streamer nothing is drawn, with one a
 * press opens the player directly, and with several a chooser comes first. Both ways end in the
 * same function, which closes the chooser and opens the player.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AvatarGroup } from 'common-components/people/AvatarGroup';
import { ContactRow } from 'common-components/people/ContactRow';
import { useOperation } from 'common-components/registries';
import { BLACK_80, BORDER, HOT_COLOR } from 'common-components/theme/colors';
import {
  BORDER_RADIUS_LARGE,
  BOTTOM_BAR_HEIGHT,
  BOTTOM_SAFE_SPACE_HEIGHT,
  MARGIN_H,
  MARGIN_V,
  NAVIGATION_BAR_HEIGHT,
  PADDING_H,
  PADDING_V,
  STATUS_BAR_HEIGHT,
} from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { ScrollView } from 'platform/lists';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { CHAT_CAM_PRIVACY_PUBLIC, CHAT_CAM_STREAM_MODE_LIVECAM } from 'zelto-app-base/model/streams';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

/** The members whose public livecams are on. */
function useStreamers(conversationId: string): string[] {
  // Undefined as long as the conversation isn't in the store. The list of streamers is then empty.
  const members = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.members);
  const streams = useSelector(selectChatCamStreamMap);
  const userId = useSelector(selectUserId);
  // Filtering builds a new array, so the result is kept until the members, the streams or the user
  // change.
  return useMemo(() => {
    function isShown(id: string): boolean {
      // The user's own id is treated as having no stream, so their own livecam never makes the
      // pill appear.
      const stream = id === userId ? undefined : streams.get(id);
      const isLivecam = stream?.alive && stream.streamMode === CHAT_CAM_STREAM_MODE_LIVECAM;
      // The assertion holds because the right side is evaluated only if isLivecam is truthy, which
      // needs a stream.
      return Boolean(isLivecam) && stream!.subscribeMode === CHAT_CAM_PRIVACY_PUBLIC;
    }
    // Goes through the members, not the streams, so livecams of people outside the conversation
    // are left out. If Lan is the user, the members are Lan, Minh and Thao, and Lan and Minh have
    // public livecams, the result is just Minh.
    return members && !streams.isEmpty() ? members.keySeq().filter(isShown).toArray() : [];
  }, [members, streams, userId]);
}

interface ChooserProps {
  ids: readonly string[];
  onChoose(id: string): void;
  onClose(): void;
}

function Chooser({ ids, onChoose, onClose }: ChooserProps) {
  // The closing area fills the backdrop and comes before the card, so the card lies on top of it:
  // a press beside the card closes the chooser, a press on the card doesn't. An activeOpacity of 1
  // keeps the area from flickering when pressed.
  return (
    <View style={styles.backdrop}>
      <Touchable accessibilityLabel={commonLabels.close} style={FILL_FULL} activeOpacity={1} onPress={onClose} />
      <View style={styles.card}>
        <ScrollView>
          {ids.map((id, place) => (
            <ContactRow key={id} id={id} disabled={false} style={[styles.row, place > 0 && styles.line]} onPress={onChoose} />
          ))}
        </ScrollView>
      </View>
    </View>
  );
}

/** Button that opens the livecams of the members. */
export function LivecamIndicator({ conversationId }: { conversationId: string }) {
  const ids = useStreamers(conversationId);
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  const [isOpen, setOpen] = useState(false);
  // The first id is both the test for an empty list and the one to watch if there is no choice.
  const [firstId] = ids;
  if (!firstId) return null;

  // Also called without the chooser, when there is a single streamer; closing then changes
  // nothing.
  function watch(streamerId: string) {
    setOpen(false);
    void openChatCamPlayer({ streamerId });
  }
  return (
    <>
      <Touchable style={styles.pill} onPress={() => (ids.length > 1 ? setOpen(true) : watch(firstId))}>
        <AvatarGroup
          ids={ids}
          avatarSize={28.8}
          outerColor={HOT_COLOR}
          overlapSize={2}
          numberOfAvatars={3}
          listPlusColor="white"
        />
        <Text numberOfLines={1} style={styles.text}>
          {commonSentences.broadcastingLivecam}
        </Text>
      </Touchable>
      <ModalWindow visible={isOpen} transparent animation="fade" onRequestClose={() => setOpen(false)}>
        <Chooser ids={ids} onChoose={watch} onClose={() => setOpen(false)} />
      </ModalWindow>
    </>
  );
}

/**
 * The card may shrink, so a long list stays within the backdrop's paddings and scrolls. Its hidden
 * overflow cuts the rows off at the rounded corners.
 */
const styles = StyleSheet.create({
  pill: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    ...FLATTEN_STYLES.shadow5,
    gap: MARGIN_H,
    minHeight: 44,
    marginTop: 2 * MARGIN_V,
    marginBottom: MARGIN_V,
    paddingHorizontal: 2 * PADDING_H,
    borderRadius: 36,
    backgroundColor: HOT_COLOR,
  },
  text: { ...FLATTEN_STYLES.body2Text, ...FONT_WEIGHT_BOLD_STYLE, color: 'white' },
  backdrop: {
    flex: 1,
    justifyContent: 'center',
    paddingTop: STATUS_BAR_HEIGHT + NAVIGATION_BAR_HEIGHT,
    paddingBottom: BOTTOM_SAFE_SPACE_HEIGHT + BOTTOM_BAR_HEIGHT,
    paddingHorizontal: 4 * MARGIN_H,
    backgroundColor: BLACK_80,
  },
  card: { flexShrink: 1, borderRadius: BORDER_RADIUS_LARGE, backgroundColor: 'white', overflow: 'hidden' },
  row: { paddingHorizontal: 2 * PADDING_H, paddingVertical: PADDING_V },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: BORDER },
});
