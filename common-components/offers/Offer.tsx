/*
 * Lays out an optional picture, a title, a message and buttons in a scrollable, centred column.
 * Offer measures its own height and that of its content, and leaves out the picture and tightens
 * the spacing when they do not fit. OfferMark and OfferButton give the usual picture and button
 * the same look wherever they are used.
 */
import { useContext, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { PrimaryButton, type PrimaryButtonProps } from 'common-components/buttons/PrimaryButton';
import { PRIMARY_LIGHT, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_LARGE } from 'common-components/theme/dimensions';
import { BALANCED, FLATTEN_STYLES, FONT_WEIGHT_700_STYLE, FULL_FLEX } from 'common-components/theme/styles';
import { CoveredEnd, ScrollView } from 'platform/lists';

/** With less height, for example in landscape, the picture is left out. The same happens with large text. */
const LOW = 330;

interface OfferProps {
  picture?: ReactNode;
  title?: string;
  message?: string;
  /** Colour of the texts. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  /** The buttons. */
  children?: ReactNode;
}

/** Offers something for the user to decide, such as signing in, in the middle of the screen. */
export function Offer({ picture, title, message, color, style, children }: OfferProps) {
  // Infinity until the first layout, so that the picture is drawn and the full content can be
  // measured.
  const [height, setHeight] = useState(Infinity);
  // Height of the content including the picture. It is updated only while the picture is shown.
  const [wholeHeight, setWholeHeight] = useState(0);
  // Part of the height that is covered at the end of the screen, and therefore not available to
  // the content.
  const coveredEnd = useContext(CoveredEnd);
  // With a height of 600, 300 covered and content of 420, only 300 remain and the picture goes.
  // The content then shrinks, perhaps to 260, but 420 is kept for the comparison. If 260 were
  // stored, the picture would return, no longer fit, and flicker on and off.
  const isLow = height < LOW || height - coveredEnd < wholeHeight;
  return (
    <View style={[FULL_FLEX, style]} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
      <ScrollView
        contentContainerStyle={[styles.content, isLow && styles.lowContent]}
        onContentSizeChange={(_, contentHeight) => isLow || setWholeHeight(contentHeight)}
      >
        {isLow ? null : picture}
        {title || message ? (
          <View style={styles.texts}>
            {title ? (
              <Text role="heading" aria-level={2} style={[styles.title, color ? { color } : null]}>
                {title}
              </Text>
            ) : null}
            {message ? <Text style={[styles.message, color ? { color } : null]}>{message}</Text> : null}
          </View>
        ) : null}
        {children}
      </ScrollView>
    </View>
  );
}

/** The round picture with an icon above an offer. */
export function OfferMark({ children }: { children: ReactNode }) {
  return <View style={styles.mark}>{children}</View>;
}

/**
 * The order of the props matters: a caller can switch the sound off, but its style is replaced by
 * the common width.
 */
export function OfferButton<Data>(props: PrimaryButtonProps<Data>) {
  return <PrimaryButton soundEnabled {...props} style={styles.button} />;
}

/**
 * Half the width of the round mark: 44 gives a disc of 88 with a radius of 44, so the icon has
 * room around it.
 */
export const OFFER_ICON_SIZE = 44;

const styles = StyleSheet.create({
  content: {
    ...FLATTEN_STYLES.centerAllContainer,
    flexGrow: 1,
    gap: 32,
    paddingHorizontal: MARGIN_H_LARGE,
    paddingVertical: 40,
  },
  lowContent: { gap: 16, paddingVertical: 16 },
  mark: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: 2 * OFFER_ICON_SIZE,
    height: 2 * OFFER_ICON_SIZE,
    borderRadius: OFFER_ICON_SIZE,
    backgroundColor: PRIMARY_LIGHT,
  },
  texts: { gap: 12, maxWidth: 480 },
  title: { ...FLATTEN_STYLES.h5Text, ...BALANCED, ...FONT_WEIGHT_700_STYLE, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  message: { ...FLATTEN_STYLES.body1Text, ...BALANCED, lineHeight: 24, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  button: { width: '100%', maxWidth: 400 },
});
