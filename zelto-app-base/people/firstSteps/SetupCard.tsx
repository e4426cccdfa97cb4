/*
 * Lays out a card with one button from its props alone; what happens on a press is up to the
 * caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Offer, OfferButton } from 'common-components/offers/Offer';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER } from 'common-components/theme/styles';

interface SetupCardProps {
  /**
   * Picture and hint are both optional and passed on as they are, so a card may consist of just
   * the button.
   */
  picture?: ReactNode;
  hint?: string;
  /** Of the button. */
  action: string;
  onPress(): void;
}

/** Asks a new user for one thing. */
export function SetupCard({ picture, hint, action, onPress }: SetupCardProps) {
  return (
    <View style={styles.card}>
      <Offer picture={picture} message={hint}>
        <OfferButton text={action} onPress={onPress} />
      </Offer>
    </View>
  );
}

const styles = StyleSheet.create({ card: { ...CARD_SHADOW_CONTAINER, flex: 1, margin: MARGIN_H_MEDIUM } });
