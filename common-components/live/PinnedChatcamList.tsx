/*
 * Shows a few small, silent videos of conversation members who are live, with a counter and a
 * close button. The streams, the members and the user's id are combined into a list, and the
 * autoplay mode of the conversation decides whether the row appears at all. That same mode is
 * passed to the tiles, and the close button asks to set it to "off", which is the value that hides
 * the row.
 */
import { useMemo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { useOperation } from 'common-components/registries';
import { BORDER, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectChatcamAutoplayMode, selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { listMemberChatcams } from 'zelto-app-base/live/model/listing';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CHAT_CAM_PRIVACY_PUBLIC, CHAT_CAM_STREAM_MODE_CHATCAM } from 'zelto-app-base/model/streams';
import { selectShownName } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { ChatCamViewer, type ChatCamViewerProps, type EmptyViewerProps } from './ChatCamViewer';
import { RingedAvatar } from './RingedAvatar';

interface PinnedChatcamListProps {
  conversationId: string;
  /** Whether the tiles may play video. */
  active?: boolean;
  /**
   * Upper limit for the number of video tiles.
   */
  maxAutoPlayViewers?: number;
  /** Touches outside the card reach the content below. */
  style?: StyleProp<ViewStyle>;
  /** Style of the card. */
  contentContainerStyle?: StyleProp<ViewStyle>;
}

/**
 * Worked out once, when the module loads, so it doesn't follow later changes of the screen width.
 * A width of 393 gives about 56 points.
 */
const TILE_SIZE = DeviceInfo.screenWidth / 7;

/**
 * Stands in for the video; the shorter side keeps the ring inside the tile.
 */
const Waiting = ({ id, width, height }: EmptyViewerProps) => <RingedAvatar id={id} size={Math.min(width, height)} />;

/**
 * The touchable wraps the whole viewer and gets its label from the owner's shown name. The mode
 * and the active flag pass straight through to the viewer.
 */
function Tile({ id, ...viewer }: Pick<ChatCamViewerProps, 'id' | 'active' | 'autoPlay'>) {
  const openChat = useOperation('openChat');
  const name = useSelector((state: RootState) => selectShownName(state, id));
  return (
    <Touchable accessibilityLabel={name} hitSlop={null} onPress={() => void openChat({ userIds: [id] })}>
      <ChatCamViewer
        {...viewer}
        id={id}
        preferStreamMode={CHAT_CAM_STREAM_MODE_CHATCAM}
        initAudioEnable={false}
        EmptyComponent={Waiting}
        style={styles.tile}
      />
    </Touchable>
  );
}

/** The live cameras of the other members of a conversation, without sound. A press opens a chat with the owner. */
export function PinnedChatcamList({
  conversationId,
  active = true,
  maxAutoPlayViewers = 3,
  style,
  contentContainerStyle,
}: PinnedChatcamListProps) {
  // Undefined while the conversation isn't in the store; the list function receives it as it is.
  const members = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.members);
  const streams = useSelector(selectChatCamStreamMap);
  const userId = useSelector(selectUserId);
  const changeChatcamAutoplayMode = useOperation('changeChatcamAutoplayMode');
  // Recomputed when the streams, the members or the user change identity, and not when just the
  // autoplay mode or a prop such as the style changes.
  const live = useMemo(() => listMemberChatcams(streams, members, userId), [streams, members, userId]);
  const autoPlay = useSelector((state: RootState) => selectChatcamAutoplayMode(state, conversationId));
  // Placed after the last hook, so hiding the row doesn't change the number of hooks that run.
  if (autoPlay === 'off' || !live.length) return null;

  // Filtering comes before cutting, so a stream that needs a passcode or a request takes no place
  // from a public one. With a limit of 3, the list public, passcode, public, public still fills
  // three tiles.
  const shown = live.filter(({ subscribeMode }) => subscribeMode === CHAT_CAM_PRIVACY_PUBLIC).slice(0, maxAutoPlayViewers);
  const restCount = live.length - maxAutoPlayViewers;
  return (
    <View style={[styles.place, style]}>
      <View style={[styles.row, contentContainerStyle]}>
        {shown.map(({ streamerId }) => (
          <Tile key={streamerId} id={streamerId} {...{ active, autoPlay }} />
        ))}
        {restCount > 0 ? (
          <View style={[styles.tile, styles.rest]}>
            <AppIcon name="chatcam" size={DeviceInfo.screenWidth / 20} color={TEXT_BLACK_SECONDARY} />
            <Text style={styles.count}>+{restCount}</Text>
          </View>
        ) : null}
        <CloseButton
          size={18}
          tintColor={TEXT_BLACK_SECONDARY}
          style={styles.close}
          onPress={() => void changeChatcamAutoplayMode({ conversationId, chatcamAutoplayMode: 'off' })}
        />
      </View>
    </View>
  );
}

/**
 * The outer view ignores touches itself but lets its children take them. The close button has the
 * height of a tile, which makes its small icon easier to hit.
 */
const styles = StyleSheet.create({
  place: { pointerEvents: 'box-none' },
  row: { ...FLATTEN_STYLES.rowCenterAllContainer, gap: 4 },
  tile: { width: TILE_SIZE, height: TILE_SIZE, borderRadius: BORDER_RADIUS_MEDIUM, overflow: 'hidden' },
  rest: { ...FLATTEN_STYLES.centerAllContainer, borderWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  count: { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_SECONDARY },
  close: { minHeight: TILE_SIZE },
});
