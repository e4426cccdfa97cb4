/*
 * Draws the attachment of a message in the way its kind asks for; the kind has been decided before
 * and arrives in shown. The switch gives each kind its own viewer and a size, mostly a fraction of
 * messageWidth. Upload progress is drawn for media alone, as a ring on top of the collage. A long
 * press is passed on for media, stickers and links, but not for voice notes and posts.
 */
import { StyleSheet, View } from 'react-native';
import { LinkPreview } from 'common-components/links/LinkPreview';
import { MediaView } from 'common-components/media/MediaView';
import { FeedInfo } from 'common-components/posts/FeedInfo';
import { MediaCollage } from 'common-components/posts/MediaCollage';
import { ACCENT, BLACK_50, PRIMARY, PRIMARY_DARK, REPLY_MESSAGE_BUBBLE_COLOR } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { CircularProgress } from 'platform/kit';
import { toWebAddress } from 'zelto-app-base/model/addresses';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { messageLabels } from 'zelto-app-base/strings/chat';
import type { ShownAttachment } from './attachmentOf';

interface MessageAttachmentProps {
  shown: ShownAttachment;
  /**
   * Reaches the collage and FeedInfo; the other kinds don't use it.
   */
  playerId?: string;
  routeKey?: string;
  messageWidth: number;
  /**
   * Null or undefined means that no upload is shown, while 0 still draws the ring.
   */
  uploadProgress?: number;
  /** Same as for the rest of the message. */
  onLongPress?(): void;
}

/**
 * Fills the area of the media and lets touches through to it. The ring scales with the message: a
 * width of 280 gives a ring of 280 / 7 = 40.
 */
function Upload({ messageWidth, uploadProgress }: Required<Pick<MessageAttachmentProps, 'messageWidth' | 'uploadProgress'>>) {
  return (
    <View aria-label={messageLabels.status.sending} style={styles.upload}>
      <CircularProgress
        size={messageWidth / 7}
        width={2}
        percent={uploadProgress}
        tintColor={ACCENT}
        tintColorSecondary={PRIMARY}
        trackColor={BLACK_50}
      />
    </View>
  );
}

export function MessageAttachment({
  shown,
  playerId,
  routeKey,
  messageWidth,
  uploadProgress,
  onLongPress,
}: MessageAttachmentProps) {
  switch (shown.kind) {
    // The minimum of half the message width keeps room for the progress ring even when the collage
    // itself is narrow.
    case 'media':
      return (
        <View style={{ minWidth: messageWidth / 2 }}>
          <MediaCollage
            medias={shown.medias}
            playerId={playerId}
            routeKey={routeKey}
            showLoading
            onMediaLongPress={onLongPress}
          />
          {uploadProgress == null ? null : <Upload {...{ messageWidth, uploadProgress }} />}
        </View>
      );
    // Has a fixed width of 150, whatever the message width.
    case 'voice':
      return <MediaView source={shown.attachment} backgroundColor={PRIMARY_DARK} style={styles.voice} />;
    // Takes a third of the message width, so 100 of 300, and its height is limited to 0.6 of the
    // screen height.
    case 'sticker':
      return (
        <View style={[styles.sticker, { width: messageWidth / 3 }]}>
          <MediaView source={shown.attachment} onLongPress={onLongPress} />
        </View>
      );
    case 'link': {
      const link = toWebAddress(shown.attachment.url);
      // An address that toWebAddress gives no result for leaves the attachment out; the text of
      // the message is drawn elsewhere and stays.
      if (!link) return null;
      return (
        <LinkPreview
          link={link}
          layoutType="card"
          activeOpacity={0.8}
          style={{ minWidth: 0.75 * messageWidth }}
          onLongPress={onLongPress}
        />
      );
    }
    case 'post': {
      // The assertion is for the type checker and tests nothing at run time: a post attachment is
      // expected to carry its feedId.
      const feedId = shown.attachment.feedId!;
      return (
        <View style={[styles.band, { width: messageWidth }]}>
          <FeedInfo
            id={feedId}
            playerId={playerId}
            routeKey={routeKey}
            collapseMedia
            openFeedDetailOnPress
            active
            style={styles.post}
          />
        </View>
      );
    }
  }
}

const styles = StyleSheet.create({
  upload: { ...FLATTEN_STYLES.fillFullCenterAll, pointerEvents: 'none' },
  voice: { width: 150, marginHorizontal: MARGIN_H, marginVertical: MARGIN_V / 2 },
  sticker: { alignSelf: 'center', maxHeight: 0.6 * DeviceInfo.screenHeight, margin: MARGIN_V / 2 },
  // the buttons beside the message may leave less space
  band: { maxWidth: '100%', padding: MARGIN_H, backgroundColor: REPLY_MESSAGE_BUBBLE_COLOR },
  post: { backgroundColor: 'white', borderRadius: BORDER_RADIUS_MEDIUM, ...FLATTEN_STYLES.shadow3 },
});
