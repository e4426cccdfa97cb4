/*
 * Shows the post's topic as the heading of the editor and opens the topic choice when pressed.
 * Everything comes from the editor's slice of the store: the chosen id, the loaded topics and
 * whether an existing post is being edited. The heading's accessible label depends on that last
 * value, not on the topic.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AntDesign, Feather } from 'common-components/icons/iconSets';
import { PRIMARY, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { FeedTopic } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { chooseFeedTopic } from './openers';

function Label({ topic }: { topic?: FeedTopic }) {
  // Without a topic, the label shows the prompt to select one in the secondary colour.
  const color = topic?.color ?? TEXT_BLACK_SECONDARY;
  return (
    <Text numberOfLines={1} style={[styles.text, { color }, ONE_LINE_TEXT]}>
      {topic ? toInlineText(topic.name) : commonSentences.selectTopic}
    </Text>
  );
}

/** The topic of the current post. A press changes it. */
export function FeedEditorTitle() {
  const dispatch = useDispatch<Dispatch>();
  const topicId = useSelector((state: RootState) => state.feedEditorState.topicId);
  // Can be undefined although an id is set, when feedTopics has no entry for it. The title then
  // shows a spinner in place of the label.
  const topic = useSelector((state: RootState) => state.feedEditorState.feedTopics.get(topicId ?? ''));
  const isEdited = useSelector((state: RootState) => Boolean(state.feedEditorState.feedId));
  return (
    <View role="heading" aria-level={1} aria-label={isEdited ? commonLabels.editFeed : commonLabels.newPost}>
      <Touchable style={styles.title} onPress={() => void dispatch(chooseFeedTopic())}>
        {topicId ? null : <Feather name="plus" size={20} color={TEXT_BLACK_SECONDARY} />}
        {topicId && !topic ? <ActivityIndicator color={PRIMARY} /> : <Label topic={topic} />}
        <AntDesign name="caretdown" size={12} color={topic && isEdited ? TEXT_BLACK_HINT_DISABLE : TEXT_BLACK_SECONDARY} />
      </Touchable>
    </View>
  );
}

/**
 * The title takes at most 70% of the screen, 280 of 400 points for example; a longer name shrinks
 * to one line.
 */
const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, minHeight: 44, maxWidth: 0.7 * DeviceInfo.screenWidth },
  text: { ...FLATTEN_STYLES.subtitle1Text, flexShrink: 1 },
});
