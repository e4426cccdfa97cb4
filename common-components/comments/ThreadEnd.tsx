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
  /** How many comments stand above. */
  count: number;
  pages: Pages;
  /** Whether nothing follows that can be loaded. */
  isEnd: boolean;
  /** Whether they are the first few of those loaded. */
  isPreview: boolean;
}

function EndContent({ threadId, count, pages, isEnd, isPreview }: ThreadEndProps) {
  const post = useSelector((state: RootState) => selectPostInfos(state)?.get(threadId));
  const hidden = (post?.numberOfReplys ?? 0) - count;
  if (isPreview) return hidden > 0 ? <LoadingPlaceholder /> : null;
  if (pages.hasFailed) return <LoadFailure load={pages.load} />;
  // a comment that has just been written is counted before it comes
  if (!isEnd || (hidden > 0 && pages.isLoading)) return <LoadingPlaceholder />;
  if (hidden > 0) return <HiddenHint count={hidden} name={hidden > 1 ? commonLabels.comments : commonLabels.comment} />;
  return <Text style={styles.text}>{post && !count ? commonHints.noCommentHint : commonLabels.endOfContent}</Text>;
}

/** What follows the comments: more of them, or why there are no more. */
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
