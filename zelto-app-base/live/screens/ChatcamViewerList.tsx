/*
 * Lists the people who watch a stream and loads more of them as the user scrolls. useViewers
 * supplies the ids, the loading state and the load function, which serves both for retrying and
 * for the next page. While there are no ids, the whole area shows a failure, a placeholder or a
 * sentence that nobody watches. Once there are some, failure and loading move to the footer, so
 * the loaded rows stay visible.
 */
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { ContactRow } from 'common-components/people/ContactRow';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H_MEDIUM, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import { commonSentences } from 'zelto-app-base/strings/common';
import { useViewers } from './useViewers';

interface ChatcamViewerListProps {
  streamerId: string;
  style?: StyleProp<ViewStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
}

/**
 * Shared by the rows, the list's size estimate and the loading footer, so that they agree. Change
 * the padding of a row together with this sum.
 */
const ROW_HEIGHT = AVATAR_SIZE_MEDIUM + 2 * PADDING_V;

export function ChatcamViewerList({ streamerId, style, contentContainerStyle }: ChatcamViewerListProps) {
  const { items: ids, isEnd, hasFailed, load } = useViewers(streamerId);
  if (!ids.length) {
    // Failure is tested before isEnd, since a failed first load would otherwise look like endless
    // loading.
    if (hasFailed) return <LoadFailure load={load} style={[FULL_FLEX, style]} />;
    if (!isEnd) return <LoadingPlaceholder style={[FULL_FLEX, style]} />;
    return (
      <View style={[styles.empty, style]}>
        <Text style={styles.nobody}>{commonSentences.noViewer}</Text>
      </View>
    );
  }

  // Stays null once the end is reached without a failure.
  let footer = null;
  if (hasFailed) footer = <LoadFailure load={load} />;
  else if (!isEnd) footer = <LoadingPlaceholder style={styles.more} />;
  return (
    <List
      data={ids}
      keyOf={(id) => id}
      renderItem={(id) => <ContactRow id={id} disabled={false} style={styles.row} />}
      estimatedItemSize={ROW_HEIGHT}
      style={[FULL_FLEX, style]}
      contentContainerStyle={contentContainerStyle}
      ListFooterComponent={footer}
      onEndReached={load}
    />
  );
}

const styles = StyleSheet.create({
  row: { minHeight: ROW_HEIGHT, paddingHorizontal: MARGIN_H_MEDIUM, paddingVertical: PADDING_V },
  more: { height: ROW_HEIGHT },
  empty: { ...FLATTEN_STYLES.fullFlexCenterAll, padding: MARGIN_H_MEDIUM },
  nobody: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
