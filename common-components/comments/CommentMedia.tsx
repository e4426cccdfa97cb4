/*
 * Shows what is attached to a comment, below its text. Pictures and videos go into one collage,
 * which hibernates while the screen is not in front; a sticker is drawn alone. Without either,
 * nothing is drawn.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { MediaView } from 'common-components/media/MediaView';
import { HibernateView } from 'common-components/posts/HibernateView';
import { MediaCollage } from 'common-components/posts/MediaCollage';
import { BORDER_RADIUS_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { getMediaFromAttachments, getStickerFromAttachments } from 'zelto-app-base/model/attachments';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { CommentInfo } from 'zelto-app-base/model/records';
import type { SharedCommentProps } from './CommentItem';

interface CommentMediaProps extends Pick<SharedCommentProps, 'active' | 'routeKey'> {
  comment: CommentInfo;
}

/** The pictures and videos of a comment, or its sticker. */
export function CommentMedia({ comment: { id, attachments }, active = true, routeKey }: CommentMediaProps) {
  // Both results are kept until the attachments change, so a redraw for another reason doesn't
  // extract them again.
  const medias = useMemo(() => getMediaFromAttachments(attachments), [attachments]);
  const sticker = useMemo(() => getStickerFromAttachments(attachments), [attachments]);
  // Pictures and videos take precedence: a sticker beside them is not shown.
  if (medias) {
    return (
      <HibernateView hibernate={!active} style={styles.media}>
        <MediaCollage medias={medias} playerId={id} showLoading routeKey={routeKey} borderRadius={BORDER_RADIUS_LARGE} />
      </HibernateView>
    );
  }
  if (!sticker) return null;
  return (
    <View style={styles.sticker}>
      <MediaView source={sticker} />
    </View>
  );
}

/**
 * The collage takes half the screen, 200 on a screen 400 wide. The sticker is 200 wide too, but
 * shrinks where there is less room.
 */
const styles = StyleSheet.create({
  media: { width: DeviceInfo.screenWidth / 2, marginTop: MARGIN_V },
  sticker: { width: 200, maxWidth: '100%', marginTop: MARGIN_V },
});
