import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { commonHints } from 'zelto-app-base/strings/common';

/** For links to replies. Limited at the top, because the message's buttons are directly above. */
export const LINK_HIT_SLOP = { bottom: 8, left: 8, right: 8 };

interface RepliesLinkProps {
  /** Contains a placeholder for the number. */
  wording: string;
  count: number;
  /** The icon after the text. */
  children: ReactNode;
}

/** Text of a link to replies. Aligned with the text of the message. */
export function RepliesLink({ wording, count, children }: RepliesLinkProps) {
  return (
    <View style={styles.line}>
      <Text style={styles.text}>{commonHints.formatString(wording, shortenNumber(count))}</Text>
      {children}
    </View>
  );
}

/** Simplified version for fast scrolling. */
export function PassingLink({ wording, count }: Omit<RepliesLinkProps, 'children'>) {
  return <Text style={[styles.text, styles.passing]}>{commonHints.formatString(wording, shortenNumber(count))}</Text>;
}

const HEIGHT = 28;

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H / 2, minHeight: HEIGHT, marginLeft: AVATAR_SIZE_MEDIUM },
  passing: { lineHeight: HEIGHT, marginLeft: AVATAR_SIZE_MEDIUM },
  text: { ...FLATTEN_STYLES.body2Text, color: PRIMARY_DARK, textDecorationLine: 'underline' },
});
