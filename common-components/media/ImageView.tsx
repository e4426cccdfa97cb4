/*
 * Draws one still picture with optional press handling, zoom, loading sign, failure sign and
 * camera badge. The outer component remounts the inner one for each address, so loading and
 * failure state starts fresh with a new address. The load and error events of the image set that
 * state. A ratio measured on load also goes into a store shared by all pictures, where the next
 * mount with the same address finds it before its first draw. Zoomable pictures take a separate
 * path, without the press frame, the badge or the measured size.
 */
import { pick } from 'es-toolkit';
import { memo, Suspense, useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type ImageStyle, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { BLACK_30, TEXT_BLACK_HINT_DISABLE, TEXT_WHITE_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V, RATIO_SQUARE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Size } from 'platform/device';
import { Image, type ImageProps } from 'platform/images';
import { lazyPart } from 'platform/scripts';
import { TouchableOpacity } from 'platform/touch';
import { formalizeLocalFileUri } from 'zelto-app-base/model/addresses';
import { limitShape } from 'zelto-app-base/model/attachments';
import { MEDIA_SOURCE_TYPE_CAMERA } from 'zelto-app-base/model/domain';
import { remember } from 'zelto-app-base/model/remember';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';

export interface ImageViewProps {
  /** A web address or a local file. */
  uri?: string | null;
  headers?: Record<string, string>;
  /** Width divided by height. If unknown, it is measured. */
  ratio?: number | null;
  maxWidth?: number;
  maxHeight?: number;
  /** Style of the frame. Width and height apply to the picture. */
  style?: StyleProp<ViewStyle>;
  resizeMode?: ImageProps['resizeMode'];
  /** Whether the picture can be zoomed. It then reacts only to short presses. */
  zoomable?: boolean;
  minimumZoomScale?: number;
  maximumZoomScale?: number;
  /** Whether to skip the vibration on a long press. */
  sensitive?: boolean;
  disabled?: boolean;
  showLoading?: boolean;
  /** "camera" shows a badge for pictures taken in the app. */
  sourceType?: string;
  accessibilityLabel?: string;
  onPress?(): void;
  onLongPress?(): void;
  onImageError?(): void;
}

/** Ratios by address, so that a picture has the right size when it scrolls back into view. */
const knownRatios = remember((_uri): { ratio?: number } => ({}));

type FrameProps = Pick<ImageViewProps, 'sensitive' | 'disabled' | 'onPress' | 'onLongPress'> & {
  style: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * Without onPress the frame is a plain View, so onLongPress alone has no effect. The callbacks are
 * wrapped so that the press event isn't passed to them. An omitted sensitive counts as true and
 * selects TouchableOpacity.
 */
function Frame({ sensitive = true, disabled, onPress, onLongPress, ...rest }: FrameProps) {
  if (disabled || !onPress) return <View {...rest} />;
  const Pressable = sensitive ? TouchableOpacity : Touchable;
  return (
    <Pressable
      {...rest}
      activeOpacity={1}
      hitSlop={null}
      onPress={() => onPress()}
      onLongPress={onLongPress && (() => onLongPress())}
    />
  );
}

function BrokenSign() {
  return (
    <View role="img" aria-label={commonHints.contentIsNotAvailable}>
      <MaterialIcons name="broken-image" size={24} color={TEXT_BLACK_HINT_DISABLE} />
    </View>
  );
}

function CameraBadge() {
  return (
    <View style={styles.badge}>
      <MaterialCommunityIcons name="verified" size={20} color="white" style={styles.badgeIcon} />
    </View>
  );
}

/**
 * Width and height are used only if both are positive numbers. With 200 and 100 the picture gets
 * exactly that size; with a width of 200 alone, or with '50%', which Number turns into NaN, it
 * fills the frame at its ratio. The limits apply in both cases.
 */
function sizeOf({ style, ratio, maxWidth, maxHeight }: ImageViewProps): ViewStyle {
  const { width, height } = StyleSheet.flatten(style) ?? {};
  const isFixed = Number(width) > 0 && Number(height) > 0;
  return { ...(isFixed ? { width, height } : { flex: 1, aspectRatio: ratio! }), maxWidth, maxHeight };
}

const ZoomImage = lazyPart(() => import('platform/images/ZoomImage').then((module) => module.ZoomImage));

/** Remounted for each address. */
function Picture({ uri, headers, ratio, resizeMode, accessibilityLabel = commonLabels.photo, ...props }: ImageViewProps) {
  // Read only on mount, which is enough because a new address mounts a new Picture. An address
  // that was never measured falls back to a square until load corrects it.
  const [measured, setMeasured] = useState(() => (uri && knownRatios(uri).ratio) || RATIO_SQUARE);
  // No address counts as missing from the start. When the address arrives, the remount sets this
  // to false.
  const [isMissing, setMissing] = useState(!uri);
  const [isLoaded, setLoaded] = useState(false);
  const { style, onImageError } = props;

  // Also clears an earlier failure. A ratio from the caller wins, so nothing is stored then. A
  // size with a zero is skipped, because dividing by it would give no usable ratio. A picture of
  // 1600 by 800 gives 2, which still passes through limitShape.
  function load({ width, height }: Size) {
    setMissing(false);
    setLoaded(true);
    if (ratio || !width || !height) return;
    const shape = limitShape(width / height);
    // Changes the entry in place, which relies on knownRatios returning the same object for the
    // same address.
    knownRatios(uri!).ratio = shape;
    setMeasured(shape);
  }
  function fail() {
    setMissing(true);
    onImageError?.();
  }

  const source = uri ? { uri: formalizeLocalFileUri(uri, true), headers } : undefined;
  const picture = { source, accessibilityLabel, onLoad: load, onError: fail };
  // The zoom view handles taps itself instead of Frame, so disabled, resizeMode and sourceType
  // have no influence here. The spinner and the text lie beside Suspense, so they can show while
  // the zoom code is still loading.
  if (props.zoomable) {
    const zoom = pick(props, ['minimumZoomScale', 'maximumZoomScale']);
    return (
      <>
        <Suspense>
          <ZoomImage {...picture} {...zoom} style={style as StyleProp<ImageStyle>} onTap={props.onPress} />
        </Suspense>
        {props.showLoading && !isLoaded && !isMissing ? <ActivityIndicator color="white" style={styles.waiting} /> : null}
        {props.showLoading && isMissing ? <Text style={styles.failure}>{commonHints.contentIsNotAvailable}</Text> : null}
      </>
    );
  }
  // With showLoading, a missing picture that has an address has failed and gets the broken sign;
  // one without an address is still awaited and gets a spinner. A ratio of 0 or null gives way to
  // the measured one.
  return (
    <Frame {...pick(props, ['sensitive', 'disabled', 'onPress', 'onLongPress'])} style={[styles.frame, style]}>
      <Image {...picture} resizeMode={resizeMode} style={sizeOf({ ...props, ratio: ratio || measured }) as ImageStyle} />
      {isMissing && props.showLoading ? (
        <View style={styles.sign}>
          {uri ? <BrokenSign /> : <ActivityIndicator size="small" color={TEXT_BLACK_HINT_DISABLE} />}
        </View>
      ) : null}
      {uri && props.sourceType === MEDIA_SOURCE_TYPE_CAMERA ? <CameraBadge /> : null}
    </Frame>
  );
}

/** A still picture. */
export const ImageView = memo(function ImageView(props: ImageViewProps) {
  // memo compares props shallowly, so a caller that passes a new style object or callback at each
  // draw also causes a redraw each time.
  return <Picture key={props.uri} {...props} />;
});

/**
 * The signs laid over the picture take no pointer events, so presses still reach what lies below.
 * The fill mode of the spinner keeps it at opacity 0 during the 400 ms delay; without it, the
 * spinner would be fully visible first and then vanish.
 */
const styles = StyleSheet.create({
  frame: FLATTEN_STYLES.rowCenterAllContainer,
  // starts late, because most pictures load before the user notices
  waiting: {
    ...FLATTEN_STYLES.fillFull,
    pointerEvents: 'none',
    animationKeyframes: { from: { opacity: 0 }, to: { opacity: 1 } },
    animationDuration: '200ms',
    animationDelay: '400ms',
    animationFillMode: 'backwards',
  },
  sign: { ...StyleSheet.absoluteFill, ...FLATTEN_STYLES.centerAllContainer, pointerEvents: 'none' },
  failure: {
    ...FLATTEN_STYLES.body1Text,
    position: 'absolute',
    top: '50%',
    left: 0,
    right: 0,
    color: TEXT_WHITE_PRIMARY,
    textAlign: 'center',
    pointerEvents: 'none',
  },
  badge: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    top: MARGIN_V,
    left: MARGIN_H,
    width: 28,
    height: 28,
    borderRadius: 14,
    backgroundColor: BLACK_30,
  },
  badgeIcon: { marginTop: 1, marginLeft: 1 },
});
