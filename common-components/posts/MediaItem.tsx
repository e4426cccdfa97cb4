import { memo, useState } from 'react';
import { useStore } from 'react-redux';
import { MediaView, type MediaViewProps } from 'common-components/media/MediaView';
import { runOperation } from 'common-components/registries';
import { RATIO_SQUARE, RATIO_WIDE } from 'common-components/theme/dimensions';
import { MEDIA_TYPE_GIF, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

export const isVideo = ({ type }: Attachment) => type === MEDIA_TYPE_VIDEO;
const isPhoto = (item: Attachment) => !isVideo(item) && item.type !== MEDIA_TYPE_GIF;

/** Key that stays the same when items change their order. */
export const keyOf = ({ mediaCode, id, url }: Attachment, position: number) => mediaCode ?? id ?? url ?? String(position);

/** A video at the first position uses the id of the whole group. */
function playerIdOf(item: Attachment, position: number, playerId?: string): string | undefined {
  return playerId && (position > 0 || !isVideo(item)) ? `${playerId}:${position}` : playerId;
}

/** The ratio known when the item is first drawn. Later changes are ignored, so that nothing moves. */
function useShape(item: Attachment, position: number): number {
  const { getState } = useStore<RootState>();
  const [ratio] = useState(
    () =>
      item.ratio ||
      getState().mediaState.mediaMap.get(keyOf(item, position))?.ratio ||
      (isVideo(item) ? RATIO_WIDE : RATIO_SQUARE),
  );
  return ratio;
}

type Settings = Omit<
  MediaViewProps<never>,
  'source' | 'dataTag' | 'onPress' | 'onLongPress' | 'onEnterFullScreen' | 'onExitFullScreen' | 'onPlayPictureInPicture'
>;

interface MediaItemProps extends Settings {
  /** All media of the post, comment or message. */
  medias: readonly Attachment[];
  position: number;
  /** Player id of the whole group. */
  playerId?: string;
  onLongPress?(item: Attachment, position: number): void;
}

/** One item of a group of media. A press on a photo opens all photos of the group. */
export const MediaItem = memo(function MediaItem({ medias, position, playerId, onLongPress, ...settings }: MediaItemProps) {
  const item = medias[position]!;
  const shape = useShape(item, position);
  const id = playerIdOf(item, position, playerId);

  function openPhotos() {
    const initIndex = medias.slice(0, position).filter(isPhoto).length;
    void runOperation('openMediaViewer', medias.filter(isPhoto), { initIndex });
  }
  return (
    <MediaView
      tutorialHidden
      {...settings}
      source={item}
      ratio={settings.ratio ?? shape}
      playerId={id}
      // videos and animated pictures play in place
      onPress={isPhoto(item) ? openPhotos : undefined}
      onLongPress={onLongPress && (() => onLongPress(item, position))}
      onEnterFullScreen={(source) => runOperation('openVideoViewer', { ...source, playerId: id }, { isFullScreen: true })}
      onPlayPictureInPicture={(source) => runOperation('openPlayInPlay', { ...source, playerId: id })}
    />
  );
});
