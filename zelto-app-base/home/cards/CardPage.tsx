/*
 * Gives the home cards their common frame: a full page with a shadowed box, scrollable content and
 * an optional fixed footer. It also settles who keeps clear of the covered space at the end of the
 * page, which arrives through a context.
 */
import { type ReactNode, useContext } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V, TABLET_GAP_H } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { CoveredEnd } from 'platform/lists';
import { DeviceInfo } from 'zelto-app-base/model/device';

/** The props of every card on the home screen. */
export interface HomeCardProps {
  id: string;
  /** Gives the card the exact size of its page. */
  style?: StyleProp<ViewStyle>;
  active?: boolean;
}

export function CardHeader({ text }: { text: string }) {
  return (
    <Text role="heading" style={styles.header}>
      {text}
    </Text>
  );
}

interface CardPageProps extends Pick<HomeCardProps, 'style'> {
  /** Stays in place when the rest scrolls. */
  footer?: ReactNode;
  children?: ReactNode;
}

/** A page of the home screen that holds one card. */
export function CardPage({ style, footer, children }: CardPageProps) {
  // Exactly one side makes room for the covered space. If it is 80, a footer gets a bottom margin
  // of 80 and the children read 0; without a footer the children read 80. Passing it on in both
  // cases would leave the gap twice.
  const coveredEnd = useContext(CoveredEnd);
  return (
    <View style={[FULL_FLEX, style]}>
      <View style={styles.card}>
        <CoveredEnd value={footer ? 0 : coveredEnd}>{children}</CoveredEnd>
        {footer ? <View style={[styles.footer, { marginBottom: coveredEnd }]}>{footer}</View> : null}
      </View>
    </View>
  );
}

/**
 * Exported for cards that draw their own boxes and must line up with this frame.
 */
export const CARD_MARGIN_H = DeviceInfo.isTablet ? TABLET_GAP_H : MARGIN_H;

const styles = StyleSheet.create({
  card: {
    ...CARD_SHADOW_CONTAINER,
    flex: 1,
    marginVertical: MARGIN_V,
    marginHorizontal: CARD_MARGIN_H,
    overflow: 'hidden',
  },
  header: {
    ...FLATTEN_STYLES.h5Text,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: 10,
    color: TEXT_BLACK_SECONDARY,
    textAlign: 'center',
  },
  footer: { alignItems: 'center', paddingHorizontal: MARGIN_H_MEDIUM, paddingVertical: MARGIN_V },
});
