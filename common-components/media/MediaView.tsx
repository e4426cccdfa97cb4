/*
 * Chooses a view for an attachment by its type and gives it the medium, the settings and the press
 * handlers. useMedium supplies the source, the ratio and an address that may come later. Video and
 * voice messages are drawn even without an address, while pictures, animated pictures and stickers
 * leave a placeholder until it is there. Videos and animated pictures with a player id follow the
 * active player through usePlaying.
 */
import { debounce, pick } from 'es-toolkit';
import { memo, Suspense, useEffect } from 'react';
import { View } from 'react-native';
import { addVolumeChangeListener } from 'common-components/device/nativeDevice';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { runOperation } from 'common-components/registries';
import { RATIO_SQUARE } from 'common-components/theme/dimensions';
import { useSpareMoment } from 'platform/idle';
import { lazyPart } from 'platform/scripts';
import { MEDIA_TYPE_AUDIO, MEDIA_TYPE_GIF, MEDIA_TYPE_STICKER, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { commonLabels } from 'zelto-app-base/strings/common';
import { GifImage, type GifImageProps } from './GifImage';
import { ImageView, type ImageViewProps } from './ImageView';
import type { VideoSettings } from './MediaVideo';
import { useMedium, type Medium } from './useMedium';
import { usePlaying } from './usePlaying';
import { cornersOf } from './videoShape';

/**
 * Both the type below and the props handed to ImageView come from this list. A new picture setting
 * must be added here, or Picture won't pass it on.
 */
const IMAGE_SETTINGS = [
  'ratio',
  'maxWidth',
  'maxHeight',
  'style',
  'resizeMode',
  'zoomable',
  'minimumZoomScale',
  'maximumZoomScale',
  'sensitive',
  'disabled',
  'showLoading',
] as const;

/**
 * Leaves out names that VideoSettings has too, because MediaViewProps extends both and conflicting
 * types for one name wouldn't compile.
 */
type ImageSettings = Omit<Pick<ImageViewProps, (typeof IMAGE_SETTINGS)[number]>, keyof VideoSettings>;

type Opener<Tag> = (source: Attachment, dataTag: Tag) => void;

export interface MediaViewProps<Tag> extends VideoSettings, ImageSettings {
  source: Attachment;
  /** Background of a voice message. */
  backgroundColor?: string;
  /** Passed back with the attachment. */
  dataTag?: Tag;
  onPress?: Opener<Tag>;
  onLongPress?(source: Attachment): void;
  onEnterFullScreen?: Opener<Tag>;
  onExitFullScreen?: Opener<Tag>;
  onPlayPictureInPicture?: Opener<Tag>;
}

/** Changing the volume turns the sound on, because the user wants to hear something. */
function useVolumeKeys() {
  // One press of a volume key can report many changes, so the sound is turned on once, 500 ms
  // after the last. Cancelling keeps a waiting call from running after the view is gone.
  useEffect(() => {
    const unmute = debounce(() => void runOperation('changePlayerMuteMode', false), 500);
    const changes = addVolumeChangeListener(unmute);
    return () => {
      changes.remove();
      unmute.cancel();
    };
  }, []);
}

interface PictureProps extends Pick<GifImageProps, 'onPress' | 'onLongPress'> {
  medium: Medium;
  settings: VideoSettings & ImageSettings;
}

/**
 * With a player id, a press on play only changes the active player; usePlaying then reports the
 * change and the next draw is no longer paused.
 */
function Gif({ medium: { address, coverUrl }, settings, ...presses }: PictureProps) {
  const { playerId, ratio, style } = settings;
  const isPlaying = usePlaying(settings);
  return (
    <GifImage
      {...cornersOf(settings)}
      {...presses}
      {...{ ratio, style }}
      url={address}
      stillUrl={coverUrl}
      // without an id it can't be the active player, so its badge plays it in place
      paused={playerId ? !isPlaying : undefined}
      onPlayPress={playerId ? () => runOperation('setActivePlayer', playerId) : undefined}
    />
  );
}

/**
 * Runs regardless of the active player. The caller's style goes to the surrounding View, and the
 * sticker is fitted inside at its own ratio, or as a square if that is unknown.
 */
function Sticker({ medium: { address, coverUrl }, settings, ...presses }: PictureProps) {
  return (
    <View style={settings.style}>
      <GifImage
        {...presses}
        url={address}
        stillUrl={coverUrl}
        ratio={settings.ratio ?? RATIO_SQUARE}
        paused={false}
        resizeMode="contain"
        accessibilityLabel={commonLabels.sticker}
      />
    </View>
  );
}

/**
 * If the address can't be loaded, the stored info under the medium's key is deleted. A medium
 * without a key has nothing to delete.
 */
function Picture({ medium, settings, ...presses }: PictureProps) {
  const { key, address, source, info } = medium;
  return (
    <ImageView
      {...pick(settings, IMAGE_SETTINGS)}
      {...presses}
      uri={address}
      headers={source.headers}
      sourceType={info?.sourceType}
      onImageError={() => key && runOperation('deleteMedia', key)}
    />
  );
}

/** Reserves the space. Shows no animation during fast scrolling. */
function Placeholder({ style, ratio }: Pick<ImageViewProps, 'style' | 'ratio'>) {
  // The ratio comes after the caller's style and so overrides an aspectRatio in it.
  const room = [style, { aspectRatio: ratio ?? RATIO_SQUARE }];
  return useSpareMoment() ? <LoadingPlaceholder style={room} /> : <View style={room} />;
}

const VoiceMessageBar = lazyPart(() =>
  import('common-components/voice/VoiceMessageBar').then((module) => module.VoiceMessageBar),
);
/** Loaded on demand, because the player is as large as all other media components together. */
const MediaVideo = lazyPart(() => import('./MediaVideo').then((module) => module.MediaVideo));

function AttachmentView<Tag>(props: MediaViewProps<Tag>) {
  const { source: attachment, backgroundColor, dataTag, onPress, onLongPress, ...rest } = props;
  const medium = useMedium(attachment);
  useVolumeKeys();
  const { source, address } = medium;
  // resizeMode comes before rest, so the caller can replace it. The ratio comes after, so that a
  // missing one in rest doesn't hide the one of the medium: with none from the caller and 2 from
  // the medium, the result is 2.
  const settings = { resizeMode: 'contain' as const, ...rest, ratio: rest.ratio ?? medium.ratio };

  // Stays undefined without an opener, because the children take a missing callback to mean that
  // the action isn't offered. The opener gets the source from useMedium, which can hold more than
  // the attachment passed in, such as a provider.
  const open = (opener: Opener<Tag> | undefined) => opener && (() => opener(source, dataTag as Tag));
  const presses = { onPress: open(onPress), onLongPress: onLongPress && (() => onLongPress(source)) };
  // Comes before the address check, since MediaVideo can show a cover or a still without one. The
  // key remounts it for another video, so no hook state is carried over. settings still holds the
  // openers as the caller gave them, so the wrapped ones must follow the spread.
  if (source.type === MEDIA_TYPE_VIDEO) {
    return (
      <Suspense fallback={<Placeholder style={rest.style} ratio={settings.ratio} />}>
        <MediaVideo
          key={medium.key}
          {...settings}
          medium={medium}
          onPress={presses.onPress}
          onEnterFullScreen={open(props.onEnterFullScreen)}
          onExitFullScreen={open(props.onExitFullScreen)}
          onPlayPictureInPicture={open(props.onPlayPictureInPicture)}
        />
      </Suspense>
    );
  }
  if (source.type === MEDIA_TYPE_AUDIO) {
    const { playableDuration } = source;
    return (
      <Suspense>
        <VoiceMessageBar {...{ backgroundColor, playableDuration }} url={address} loading={!address} style={rest.style} />
      </Suspense>
    );
  }
  // From here on an address is certain, which the three picture views rely on.
  if (!address) return <Placeholder style={rest.style} ratio={settings.ratio} />;
  if (source.type === MEDIA_TYPE_STICKER) return <Sticker {...presses} {...{ medium, settings }} />;
  // An animated picture of unknown ratio goes to ImageView, which can measure it on load.
  const isGif = source.type === MEDIA_TYPE_GIF && settings.ratio;
  return isGif ? <Gif {...presses} {...{ medium, settings }} /> : <Picture {...presses} {...{ medium, settings }} />;
}

/** Shows any attachment: picture, animated picture, sticker, voice message or video. */
export const MediaView = memo(AttachmentView) as typeof AttachmentView;
