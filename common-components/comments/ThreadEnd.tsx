import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { HiddenHint } from './HiddenHint';
import type { Pages } from './usePages';

interface ThreadEndProps {
  threadId: string;
  /** Number of listed comments. */
  count: number;
  pages: Pages;
  /** Whether there is nothing more to load. */
  isEnd: boolean;
  /** Whether only the first few loaded comments are shown. */
  isPreview: boolean;
}

function EndContent({ threadId, count, pages, isEnd, isPreview }: ThreadEndProps) {
  const post = useSelector((state: RootState) => selectPostInfos(state)?.get(threadId));
  const hidden = (post?.numberOfReplys ?? 0) - count;
  if (isPreview) return hidden > 0 ? <LoadingPlaceholder /> : null;
  if (pages.hasFailed) return <LoadFailure load={pages.load} />;
  // the count may already include a new comment that isn't loaded yet
  if (!isEnd || (hidden > 0 && pages.isLoading)) return <LoadingPlaceholder />;
  if (hidden > 0) return <HiddenHint count={hidden} name={hidden > 1 ? commonLabels.comments : commonLabels.comment} />;
  return <Text style={styles.text}>{post && !count ? commonHints.noCommentHint : commonLabels.endOfContent}</Text>;
}

/** Shown below the comments: a loading indicator, or the reason why there are no more. */
export function ThreadEnd(props: ThreadEndProps) {
  return (
    <View style={styles.end}>
      <EndContent {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  end: { justifyContent: 'center', minHeight: 64, padding: MARGIN_H_MEDIUM },
  text: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
