/*
 * Lists the topics held in the store, below a row that opens the editor for a new one. Pressing a
 * topic reports its id, or null if it was the selected one, and pops the screen. The same resolve
 * callback is handed to the topic editor, so a new topic reaches the opener in the same way as a
 * chosen one. The selection comes in as a prop and isn't changed here.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { ReactionIcon } from 'common-components/reactions/ReactionIcon';
import { HIGH_LIGHT_BACKGROUND_COLOR, PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Options } from 'platform/navigation';
import { List } from 'platform/lists';
import type { FeedTopic } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { pop } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { openFeedTopicEditor } from './openers';

export interface FeedTopicSelectorProps {
  /**
   * Null, undefined or an id that isn't in the store marks no row.
   */
  selectedTopicId?: string | null;
  /** Only the first call counts. */
  resolve(topicId: string | null): void;
}

/**
 * Used both for the row style and for the size given to the list, so the two can't drift apart.
 */
const ROW_HEIGHT = 64;
/**
 * Shared by both kinds of row. Their icons are centered in boxes of the same width, 44, so the
 * names start at the same place.
 */
const ICON_SIZE = 32;

/**
 * Has the same outer style as a topic row, but its icon sits in a dashed frame. It is the list's
 * header, so it is there even when the store holds no topics.
 */
function CreateRow({ onPress }: { onPress(): void }) {
  return (
    <Touchable hitSlop={null} style={styles.row} onPress={onPress}>
      <View style={styles.frame}>
        <MaterialCommunityIcons name="tag-plus" size={ICON_SIZE} color={TEXT_BLACK_SECONDARY} />
      </View>
      <Text numberOfLines={2} style={styles.name}>
        {commonSentences.createTopic}
      </Text>
    </Touchable>
  );
}

/**
 * The row keeps no state: the list decides whether it is selected and what a press does.
 */
interface TopicRowProps {
  topic: FeedTopic;
  isSelected: boolean;
  onPress(): void;
}

/**
 * A name may take two lines only if no reactions stand below it, because the row height is fixed.
 * Reactions may be undefined or empty, and both count as none. Each type serves as a React key, so
 * a topic must not hold the same type twice.
 */
function TopicRow({ topic: { name, color, reactions }, isSelected, onPress }: TopicRowProps) {
  return (
    <Touchable hitSlop={null} aria-selected={isSelected} style={[styles.row, isSelected && styles.selected]} onPress={onPress}>
      <View style={styles.icon}>
        <MaterialCommunityIcons name="tag" size={ICON_SIZE} color={color} />
      </View>
      <View style={FLATTEN_STYLES.fullFlex}>
        <Text numberOfLines={reactions?.length ? 1 : 2} style={[styles.name, { color }]}>
          {toInlineText(name)}
        </Text>
        <View style={styles.reactions}>
          {reactions?.map((type) => (
            <ReactionIcon key={type} name={type} size={12} />
          ))}
        </View>
      </View>
      {isSelected ? <MaterialCommunityIcons name="check" size={28} color={PRIMARY} /> : null}
    </Touchable>
  );
}

/**
 * A function component, because the class screen below can't call hooks such as useSelector.
 */
function TopicList({ componentId, resolve, selectedTopicId }: FeedTopicSelectorProps & { componentId: string }) {
  // Subscribes to the topics, so the list is drawn again when the store gets a new collection of
  // them.
  const topics = useSelector((state: RootState) => state.feedEditorState.feedTopics);
  // The selected id is also given as extraData, because renderItem depends on it and not just on
  // the topic.
  return (
    <List
      data={Array.from(topics.values())}
      keyOf={({ id }) => id}
      sizes={{ '': ROW_HEIGHT }}
      extraData={selectedTopicId}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={FULL_FLEX_WHITE_BACKGROUND}
      ListHeaderComponent={<CreateRow onPress={() => store.dispatch(openFeedTopicEditor({ resolve }))} />}
      ListFooterComponent={<View style={{ height: BOTTOM_SAFE_SPACE_HEIGHT }} />}
      renderItem={(topic) => {
        // With topic a selected, pressing a reports null and removes the choice, while pressing b
        // reports b.
        const isSelected = topic.id === selectedTopicId;
        return (
          <TopicRow
            topic={topic}
            isSelected={isSelected}
            onPress={() => {
              // The result is reported before the screen is popped, as in the topic editor.
              resolve(isSelected ? null : topic.id);
              pop(componentId);
            }}
          />
        );
      }}
    />
  );
}

/** Lets the user choose one of their topics for a post. */
export class FeedTopicSelectorModal extends BaseScreen<FeedTopicSelectorProps> {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', passProps: { text: commonLabels.selectTopic } } },
    },
  });

  /**
   * Hands over just the three props the list needs; the subscription to the store lives there, not
   * in this class.
   */
  override render() {
    const { componentId, resolve, selectedTopicId } = this.props;
    return <TopicList {...{ componentId, resolve, selectedTopicId }} />;
  }
}

/**
 * The selected style follows the row style in TopicRow, so it adds the background without changing
 * the size. A topic's own color likewise overrides the default color of the name.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    height: ROW_HEIGHT,
    paddingHorizontal: MARGIN_H_MEDIUM,
  },
  selected: { backgroundColor: HIGH_LIGHT_BACKGROUND_COLOR },
  icon: { ...FLATTEN_STYLES.centerAllContainer, width: 44 },
  frame: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: 44,
    height: 44,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: TEXT_BLACK_SECONDARY,
    borderRadius: BORDER_RADIUS_MEDIUM,
  },
  name: { ...FLATTEN_STYLES.subtitle1Text, flexShrink: 1, color: TEXT_BLACK_PRIMARY },
  reactions: { flexDirection: 'row', gap: 2, opacity: 0.6 },
});
