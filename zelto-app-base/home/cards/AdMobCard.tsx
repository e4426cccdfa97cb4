/*
 * Shows two banners for the same ad unit: a rectangle in the middle and a smart banner at the
 * bottom. Only the rectangle recovers from failures, by swapping itself for a placeholder and
 * mounting a new banner after a pause. Both are keyed by the card's index, so a card reused at
 * another position starts with fresh ads.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { PADDING_V } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { Banner } from 'platform/ads';
import { ScrollView } from 'platform/lists';
import { getAdMobBannerUnitId } from 'zelto-app-base/ads/ads';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { HomeCardProps } from './CardPage';

const RETRY_PAUSE = 2 * TIME_SEC;

/** An ad that is loaded again after a failure. */
function Rectangle({ unitId }: { unitId: string }) {
  const [hasFailed, setFailed] = useState(false);
  // Runs when hasFailed changes. A failure starts one timer, whose end sets the flag back to false
  // and so mounts the banner again; if that fails too, the cycle repeats, without a limit. The
  // cleanup stops the timer when the card goes away during the pause.
  useEffect(() => {
    if (!hasFailed) return;
    const timer = setTimeout(setFailed, RETRY_PAUSE, false);
    return () => clearTimeout(timer);
  }, [hasFailed]);
  return hasFailed ? (
    <LoadingPlaceholder style={styles.placeholder} />
  ) : (
    <Banner unitId={unitId} size="MEDIUM_RECTANGLE" onFailed={() => setFailed(true)} />
  );
}

interface AdMobCardProps extends HomeCardProps {
  /** Position among the cards. The ads depend on it. */
  index: number;
}

/** A card with ads. Empty without an ad unit. */
export function AdMobCard({ style, index }: AdMobCardProps) {
  const unitId = getAdMobBannerUnitId();
  // The empty view keeps the page's size, so the positions of the other cards don't shift.
  if (!unitId) return <View style={[FULL_FLEX, style]} />;
  return (
    <View style={[FULL_FLEX, style]}>
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.middle}>
          <View style={styles.card}>
            <Text style={styles.label}>{commonLabels.sponsoredFeed}</Text>
            <Rectangle key={index} unitId={unitId} />
          </View>
        </View>
        <View style={styles.bottom}>
          <Banner key={index} unitId={unitId} size="SMART_BANNER" />
        </View>
      </ScrollView>
    </View>
  );
}

/**
 * The placeholder has the 300 by 250 of a medium rectangle, so the card doesn't jump between
 * failure and retry.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  middle: { ...FLATTEN_STYLES.centerAllContainer, flexGrow: 1, paddingVertical: PADDING_V },
  card: { ...CARD_SHADOW_CONTAINER, overflow: 'hidden' },
  label: { ...FLATTEN_STYLES.captionText, padding: PADDING_V, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  placeholder: { width: 300, height: 250 },
  bottom: { justifyContent: 'flex-end', minHeight: 150 },
});
