/*
 * Draws the head of a person's page: the summary card and, below it, a bar of three buttons. Two
 * of them are tabs that report presses to the parent, which owns the selected tab and passes it
 * back down. The third opens a separate screen with the topics. The counts come from the store, so
 * their badges appear once the profile and the topics have been loaded.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MentionIcon } from 'common-components/icons/MentionIcon';
import { TopicIcon } from 'common-components/icons/TopicIcon';
import { UserSummaryCard } from 'common-components/people/UserSummaryCard';
import { BORDER, PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { Badge } from 'platform/kit';
import { selectPages } from 'zelto-app-base/feed/selectors';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import { openUserTopicPage } from 'zelto-app-base/people/openers';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Which posts the page lists: the person's own, or those that mention them. */
export type UserPageTab = 'feeds' | 'tags';

/**
 * The icon is passed as a function because its colour depends on the selection, which HeadButton
 * turns into a colour for the icon, the badge and the label alike.
 */
interface HeadButtonProps {
  /** Draws the icon in the given colour. */
  renderIcon(color: string): ReactNode;
  label: string;
  /**
   * A badge is drawn only above zero. A count that is not known yet is treated as 0 and draws
   * none.
   */
  count?: number;
  /** Undefined if the button opens another screen. */
  isSelected?: boolean;
  onPress(): void;
}

function HeadButton({ renderIcon, label, count = 0, isSelected, onPress }: HeadButtonProps) {
  const color = isSelected ? PRIMARY_DARK : TEXT_BLACK_SECONDARY;
  // Here `false` and `undefined` differ, though they give the same colour. An unselected tab still
  // needs the tab role and `aria-selected` for screen readers, while a button that opens a screen
  // gets neither, as spreading undefined adds no props.
  const tab = isSelected === undefined ? undefined : { accessibilityRole: 'tab' as const, 'aria-selected': isSelected };
  return (
    <Touchable {...tab} hitSlop={null} style={styles.button} onPress={onPress}>
      <View>
        {renderIcon(color)}
        {count > 0 ? (
          <Badge
            label={shortenNumberWithPlusIndicator(count)}
            labelColor={color}
            backgroundColor="white"
            size={16}
            style={[styles.badge, { borderColor: color }]}
          />
        ) : null}
      </View>
      <Text style={[styles.label, { color }]}>{label}</Text>
    </Touchable>
  );
}

const ICON_SIZE = 25;

/**
 * The parent holds the tab because it also decides which posts are listed. `onChangeTab` is called
 * for a press on the visible tab too, and the parent relies on that to reload the mentions.
 */
interface UserPageHeadProps {
  id: string;
  componentId: string;
  visibleTab: UserPageTab;
  onChangeTab(tab: UserPageTab): void;
}

/** The person's profile, and buttons for their posts. */
export function UserPageHead({ id, componentId, visibleTab, onChangeTab }: UserPageHeadProps) {
  const dispatch = useDispatch<Dispatch>();
  const postCount = useSelector((state: RootState) => selectContacts(state)?.get(id)?.feedStat?.aliveCount);
  // Selects the size rather than the set, so that a new set with the same number of topics causes
  // no render.
  const topicCount = useSelector((state: RootState) => selectPages(state)?.get(id)?.topicIdSet.size);
  const openTopics = () => dispatch(openUserTopicPage({ componentId, userId: id, analysisSource: 'user-page' }));
  return (
    <View style={styles.head}>
      <UserSummaryCard id={id} componentId={componentId} fullNameHidden style={styles.card} />
      <View style={styles.bar}>
        <View role="tablist" style={styles.tabs}>
          <HeadButton
            renderIcon={(color) => (
              <AppIcon name={visibleTab === 'feeds' ? 'list-vops' : 'list-vops-outline'} size={ICON_SIZE} color={color} />
            )}
            label={commonLabels.recentFeeds}
            count={postCount}
            isSelected={visibleTab === 'feeds'}
            onPress={() => onChangeTab('feeds')}
          />
          <HeadButton
            renderIcon={(color) => <MentionIcon iconSize={ICON_SIZE} iconColor={color} />}
            label={commonLabels.mentioned}
            isSelected={visibleTab === 'tags'}
            onPress={() => onChangeTab('tags')}
          />
        </View>
        <HeadButton
          renderIcon={(color) => <TopicIcon disabled size={ICON_SIZE} tintColor={color} />}
          label={commonLabels.topics}
          count={topicCount}
          onPress={openTopics}
        />
      </View>
    </View>
  );
}

/**
 * `tabs` takes two parts of the bar and the topics button one, which makes all three buttons
 * equally wide: in a bar of 360, the tabs get 240, or 120 each, and the topics 120. The badge is
 * placed relative to the view around the icon, so it overlaps the upper right of the icon whatever
 * the button's width.
 */
const styles = StyleSheet.create({
  head: { backgroundColor: 'white' },
  card: { padding: MARGIN_H_MEDIUM },
  bar: { flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  tabs: { flex: 2, flexDirection: 'row' },
  button: { ...FLATTEN_STYLES.centerAllContainer, flex: 1, minHeight: 64, gap: 4 },
  badge: { position: 'absolute', left: '65%', bottom: '45%', borderWidth: StyleSheet.hairlineWidth },
  label: { ...FLATTEN_STYLES.captionText, textAlign: 'center' },
});
