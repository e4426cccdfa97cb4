/*
 * Fills the place of a video that can't be played with an icon and a reason. `describe` chooses
 * both from the processing status, and the panel keeps the shape of the video, so the layout
 * around it stays the same.
 */
import { StyleSheet, Text, View } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { TEXT_WHITE_HINT_DISABLE, TEXT_WHITE_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_V, PADDING_H, RATIO_WIDE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_600_STYLE } from 'common-components/theme/styles';
import type { IconName } from 'platform/icons';
import { MEDIA_STATUS_PROCESSING, MEDIA_STATUS_PROCESSING_ERROR } from 'zelto-app-base/model/domain';
import { commonHints } from 'zelto-app-base/strings/common';

interface VideoStatusProps {
  /** Processing status on the service. */
  status?: string;
  /** Width divided by height. */
  ratio?: number;
  /** Shown if the service gives no reason. */
  failure?: string;
}

/**
 * The status is tested before the failure text is used. A video in processing that also has an
 * error thus shows the processing hint.
 */
function describe({ status, failure }: VideoStatusProps): { icon: IconName<typeof MaterialIcons>; text?: string } {
  if (status === MEDIA_STATUS_PROCESSING) return { icon: 'all-inclusive', text: commonHints.videoUnderProcessing };
  if (status === MEDIA_STATUS_PROCESSING_ERROR) return { icon: 'autorenew', text: commonHints.videoProcessingError };
  // Reached for an unknown status and for errors without one. If the owner passes no failure text,
  // the icon stands alone.
  return { icon: 'error-outline', text: failure };
}

/** Shown instead of a video, with the reason why it can't play. */
export function VideoStatus(props: VideoStatusProps) {
  const { icon, text } = describe(props);
  // A missing ratio falls back to the wide one, because the panel would otherwise be only as high
  // as its icon and text.
  return (
    <View style={[styles.panel, { aspectRatio: props.ratio ?? RATIO_WIDE }]}>
      <MaterialIcons name={icon} size={64} color={TEXT_WHITE_HINT_DISABLE} />
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { ...FLATTEN_STYLES.centerAllContainer, paddingHorizontal: PADDING_H, backgroundColor: 'black' },
  text: { ...FONT_WEIGHT_600_STYLE, marginTop: MARGIN_V, color: TEXT_WHITE_PRIMARY, fontSize: 16, textAlign: 'center' },
});
