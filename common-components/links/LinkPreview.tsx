/*
 * Shows what the store holds about a linked page, and requests it on mounting and when the link
 * changes. LinkPreview picks the entry of its link and hands it to Cover and, if it has no error,
 * to Texts. Until then the plain address takes the place of the texts. The answer of the request
 * isn't used directly: it is expected to arrive through the store. The layout is passed down to
 * the parts, which take their proportions and line limits from it.
 */
import { memo, useEffect } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { Feather } from 'common-components/icons/iconSets';
import { MediaView } from 'common-components/media/MediaView';
import { useOperation } from 'common-components/registries';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BLACK_5, PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_SMALL, PADDING_H, PADDING_V, RATIO_SQUARE, RATIO_WIDE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectLinkInfos } from 'zelto-app-base/links/selectors';
import type { LinkInfo } from 'zelto-app-base/links/state';
import { shortenHost } from 'zelto-app-base/model/addresses';
import { MEDIA_TYPE_IMAGE } from 'zelto-app-base/model/domain';
import { isBlank } from 'zelto-app-base/model/text';
import type { RootState } from 'zelto-app-base/store/types';

type Layout = 'row' | 'card';

export interface LinkPreviewProps {
  link: string;
  /** "card" fills the width and shows the page's picture. */
  layoutType?: Layout;
  /**
   * Takes effect only when the page was loaded without an error.
   */
  activeOpacity?: number;
  /** By default opens the reader. */
  onPress?(link: string): void;
  onLongPress?(link: string): void;
  style?: StyleProp<ViewStyle>;
}

interface PartProps {
  layout: Layout;
  /** Undefined until the description was loaded. */
  info?: LinkInfo;
}

function Cover({ layout, info }: PartProps) {
  const ratio = layout === 'card' ? RATIO_WIDE : RATIO_SQUARE;
  // An entry with an error may still contain a picture address, which is ignored.
  const url = info?.error ? undefined : info?.coverUrl;
  // The picture is laid over the icon, which therefore stays visible if there is no address. The
  // spinner depends on the entry being absent, so an entry with an error ends it and shows the
  // icon.
  return (
    <View style={[styles.cover, layout === 'row' && styles.thumbnail, { aspectRatio: ratio }]}>
      {info ? <Feather name="link" size={20} color={TEXT_BLACK_SECONDARY} /> : <ActivityIndicator size="small" color={PRIMARY} />}
      {url ? (
        <MediaView
          source={{ type: MEDIA_TYPE_IMAGE, url }}
          ratio={ratio}
          resizeMode="cover"
          disabled
          style={StyleSheet.absoluteFill}
        />
      ) : null}
    </View>
  );
}

function Description({ layout, text }: { layout: Layout; text?: string }) {
  // A description of nothing but spaces would otherwise add an empty line and a gap.
  if (isBlank(text)) return null;
  if (layout === 'card') return <RichContentText content={text} disabled numberOfLines={5} style={styles.caption} />;
  return (
    <Text numberOfLines={2} style={styles.caption}>
      {text}
    </Text>
  );
}

/**
 * Required makes the entry mandatory, so the caller has to check for it first. Title, host and
 * description can each be missing without affecting the others.
 */
function Texts({ layout, info: { title, hostname, description } }: Required<PartProps>) {
  return (
    <>
      {isBlank(title) ? null : (
        <Text numberOfLines={layout === 'card' ? 3 : 2} style={styles.title}>
          {title}
        </Text>
      )}
      {hostname ? (
        <ButtonText text={shortenHost(hostname)} numberOfLines={4} color={TEXT_BLACK_SECONDARY} style={styles.host} />
      ) : null}
      <Description layout={layout} text={description} />
    </>
  );
}

/** Preview of a linked page. */
export const LinkPreview = memo(function LinkPreview(props: LinkPreviewProps) {
  const { link, layoutType: layout = 'row', activeOpacity, onPress, onLongPress, style } = props;
  // Selects just the entry of this link, so that news about other links doesn't redraw the preview
  // as long as this entry stays the same object.
  const info = useSelector((state: RootState) => selectLinkInfos(state)?.get(link));
  const fetchLinkInfo = useOperation('fetchLinkInfo');
  const openWebScreen = useOperation('openWebScreen');
  // An effect may return only a cleanup function, so void drops the promise.
  useEffect(() => void fetchLinkInfo(link), [link, fetchLinkInfo]);

  // No entry means still loading, an entry with an error means failed, and both show the address:
  // up to three lines in a row, in full on a card.
  const isLoaded = info && !info.error;
  return (
    <Touchable
      data={link}
      hitSlop={null}
      activeOpacity={isLoaded ? activeOpacity : undefined}
      style={[layout === 'row' && styles.row, style]}
      onPress={onPress ?? (() => openWebScreen(undefined, link))}
      onLongPress={onLongPress}
    >
      <Cover layout={layout} info={info} />
      <View style={styles.texts}>
        {isLoaded ? (
          <Texts layout={layout} info={info} />
        ) : (
          <Text numberOfLines={layout === 'row' ? 3 : undefined} style={styles.caption}>
            {link}
          </Text>
        )}
      </View>
    </Touchable>
  );
});

/**
 * The texts may shrink, so that long lines wrap beside the thumbnail instead of running past the
 * edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingLeft: PADDING_H },
  cover: { ...FLATTEN_STYLES.centerAllContainer, overflow: 'hidden', backgroundColor: BLACK_5 },
  thumbnail: { width: '20%', marginVertical: PADDING_V, borderRadius: BORDER_RADIUS_SMALL },
  texts: {
    flexShrink: 1,
    justifyContent: 'center',
    gap: 2,
    // enough for most descriptions, so that nothing moves when they are loaded
    minHeight: 96,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
  },
  title: { ...FLATTEN_STYLES.subtitle2Text, color: TEXT_BLACK_PRIMARY },
  host: { fontSize: 12 },
  caption: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
});
