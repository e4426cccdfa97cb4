/*
 * Compares the number of replies recorded on a comment with the number that its thread holds in
 * the store, and renders what suits the gap: nothing, a placeholder, a hint or a button. Pressing
 * the button starts a load, and the selectors redraw the component when the store changes.
 */
import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { HiddenHint } from './HiddenHint';

const PAGE_SIZE = 10;

/** Shown above the replies to a comment. Loads missing ones, or says that they are hidden from the user. */
export function MissingReplies({ id }: { id: string }) {
  const total = useSelector((state: RootState) => selectCommentInfos(state)?.get(id)?.numberOfReplys ?? 0);
  const thread = useSelector((state: RootState) => selectThreads(state)?.get(id));
  const loadComments = useOperation('loadComments');
  const loadNextComments = useOperation('loadNextComments');
  const held = thread?.commentIds.size ?? 0;
  // For example, 12 recorded replies with 10 held leave 2 to offer.
  const count = total - held;
  // The two numbers come from separate records, so the difference can be negative when the thread
  // holds more than the comment counts.
  if (count <= 0) return null;
  if (thread?.loadingNext) return <LoadingPlaceholder style={styles.line} />;
  // The comparison with null is strict on purpose: without a thread the token is undefined, and
  // that case must reach the button so that the first page can be requested.
  if (thread?.nextToken === null) {
    return <HiddenHint count={count} name={count > 1 ? commonLabels.replies : commonLabels.reply} style={styles.hint} />;
  }

  const { formatString, viewReplies, viewMoreComment, viewMoreComments } = commonLabels;
  // With no replies held there is nothing to continue from, so the first press loads the thread
  // itself and later ones ask for the next page.
  const load = () => (held ? loadNextComments(id, PAGE_SIZE) : loadComments({ threadId: id, size: PAGE_SIZE }));
  return (
    <Touchable style={styles.line} hitSlop={MARGIN_V / 2} onPress={load}>
      <Text style={styles.link}>
        {held ? formatString(count > 1 ? viewMoreComments : viewMoreComment, count) : `${viewReplies}...`}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  line: { justifyContent: 'center', alignSelf: 'flex-start', minHeight: 36, minWidth: 44, paddingHorizontal: MARGIN_H },
  link: { ...FLATTEN_STYLES.body2Text, ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_SECONDARY },
  hint: { paddingVertical: MARGIN_V },
});
