/*
 * Draws the notice that stands in for a deleted message. If someone other than the author deleted
 * it, the name from revokedBy can follow in a rounded label below. isTakenBack selects between
 * these two forms and their colours.
 */
import { StyleSheet, Text, View } from 'react-native';
import { UserName } from 'common-components/people/UserName';
import { BLACK_30, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';
import { commonSentences } from 'zelto-app-base/strings/common';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';

interface RevokedContentProps extends Pick<
  ChatMessageBubbleProps,
  'revokedBy' | 'messageWidth' | 'fontSizeMultiplier' | 'managerButtonHidden'
> {
  /**
   * Used for the notice and the name when someone else deleted the message; a notice for the
   * author's own deletion is grey instead.
   */
  color: string;
  /** Whether the author deleted it. */
  isTakenBack: boolean;
}

/** Shown instead of the content of a deleted message. */
export function RevokedContent(props: RevokedContentProps) {
  // The name is hidden by default, so a caller has to pass false for managerButtonHidden to show
  // it.
  const { revokedBy, messageWidth, fontSizeMultiplier = 1, managerButtonHidden = true, color, isTakenBack } = props;
  // Shared by the notice and the name, so both scale and wrap alike. A message width of 300 leaves
  // 274 minus two margins.
  const size = { fontSize: FLATTEN_STYLES.body1Text.fontSize! * fontSizeMultiplier, maxWidth: messageWidth - 26 - 2 * MARGIN_H };
  return (
    <View style={styles.content}>
      <Text style={[styles.text, size, isTakenBack ? styles.takenBack : { color }]}>{commonSentences.messageDeleted}</Text>
      {isTakenBack || managerButtonHidden ? null : (
        <View style={styles.revoker}>
          <UserName userId={revokedBy} disabled style={[styles.text, styles.revokerName, size, { color }]} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'flex-start', gap: MARGIN_V / 2, paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V / 2 },
  text: FLATTEN_STYLES.body1Text,
  takenBack: { color: TEXT_BLACK_SECONDARY, textDecorationLine: 'line-through' },
  revoker: { paddingHorizontal: MARGIN_H, borderRadius: BORDER_RADIUS_HUGE, backgroundColor: BLACK_30 },
  revokerName: FONT_WEIGHT_BOLD_STYLE,
});
