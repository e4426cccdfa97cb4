/*
 * Fills the place of an empty result list with one of four views: a failure that can load again, a
 * loading placeholder, a sentence that nothing was found, or a hint on how to search. The order of
 * the checks decides which one wins.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { hints, sentences } from 'zelto-app-base/strings/app';
import type { useSearchResults } from './useSearchResults';

/**
 * Picks its fields from the hook's return type, so callers can spread the whole result into it.
 */
interface NoResultsProps extends Pick<ReturnType<typeof useSearchResults>, 'last' | 'hasFailed' | 'load'> {
  searchText?: string;
}

/** Shown without results: explains how to search, that loading failed or that nothing was found. */
export function NoResults({ searchText, last, hasFailed, load }: NoResultsProps) {
  const isSearched = !isBlank(searchText);
  // Comes before the loading check: if a failed first load leaves `last` unset, the placeholder
  // would otherwise hide the failure.
  if (hasFailed) return <LoadFailure load={load} style={FULL_FLEX} />;
  // A blank text skips the placeholder, since there is nothing to wait for, and goes on to the
  // hint.
  if (isSearched && !last) return <LoadingPlaceholder style={FULL_FLEX} />;
  return (
    <View style={styles.notice}>
      <AppIcon name="search" size={64} color={TEXT_BLACK_HINT_DISABLE} />
      <Text style={styles.text}>
        {isSearched ? sentences.formatString(sentences.nothingFound, toInlineText(searchText)) : hints.searchOnAppHint}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: MARGIN_H_MEDIUM, padding: MARGIN_H_LARGE },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center', maxWidth: '100%' },
});
