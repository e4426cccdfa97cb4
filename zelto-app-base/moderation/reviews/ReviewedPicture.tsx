/*
 * Draws a media code as a square picture and passes the same attachment on to the media viewer.
 */
import { MediaView } from 'common-components/media/MediaView';
import { useOperation } from 'common-components/registries';
import { MEDIA_TYPE_IMAGE } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';

interface ReviewedPictureProps {
  mediaCode: string;
  size: number;
}

/** The picture of an account under review. A press shows it in full size. */
export function ReviewedPicture({ mediaCode, size }: ReviewedPictureProps) {
  const openMediaViewer = useOperation('openMediaViewer');
  // Just the media code is known here, so the ratio is set to 1 for both the view and the viewer.
  const picture: Attachment = { type: MEDIA_TYPE_IMAGE, mediaCode, ratio: 1 };
  return (
    <MediaView
      source={picture}
      ratio={1}
      style={{ width: size, height: size }}
      onPress={() => void openMediaViewer([picture], { initIndex: 0 })}
    />
  );
}
