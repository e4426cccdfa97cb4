/*
 * Draws a pressable chat card for a published stream: the owner's contact row with the time below
 * it, then a sentence and the status badge of the same person. A press hands the whole stream
 * object, not just the owner's id, to the openChatCamPlayer operation.
 */
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { StreamStatusBadge } from 'common-components/live/StreamStatusBadge';
import { ContactRow } from 'common-components/people/ContactRow';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { Touchable } from 'common-components/touch/Touchable';
import { commonSentences } from 'zelto-app-base/strings/common';
import { cardStyles } from './RequestCard';

export interface PublishedStream {
  /** Owner of the camera. */
  userId?: string;
  streamerId?: string;
}

interface ChatcamPublishCardProps {
  stream?: PublishedStream;
  createdTimeMs?: number;
  style?: StyleProp<ViewStyle>;
}

/** Announces that someone has turned on their chatcam. A press opens it. */
export const ChatcamPublishCard = memo(function ChatcamPublishCard({ stream, createdTimeMs, style }: ChatcamPublishCardProps) {
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  // The owner's id feeds both the contact row and the badge, so a missing stream or an empty id
  // draws nothing. The hook above has to stay before this return, as React needs the same hooks in
  // each render.
  if (!stream?.userId) return null;
  const { userId } = stream;
  return (
    <Touchable style={[cardStyles.card, style]} hitSlop={null} data={stream} onPress={openChatCamPlayer}>
      <ContactRow
        id={userId}
        avatarSize={28}
        nameStyle={cardStyles.name}
        renderBelow={() => <TimeText time={createdTimeMs} disabled style={styles.time} />}
      />
      <View style={styles.state}>
        <Text style={cardStyles.text}>{commonSentences.isOnChatCam}</Text>
        <StreamStatusBadge streamerId={userId} disabled />
      </View>
    </Touchable>
  );
});

/**
 * fontSize and color come after the spread, so they win over captionText. flexWrap moves the badge
 * to a second line when the sentence leaves no room.
 */
const styles = StyleSheet.create({
  time: { ...FLATTEN_STYLES.captionText, fontSize: 10, color: TEXT_BLACK_SECONDARY },
  state: { ...FLATTEN_STYLES.rowCenterAllContainer, flexWrap: 'wrap', gap: MARGIN_H },
});
