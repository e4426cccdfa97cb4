/*
 * Shows possible targets for sharing in sections, with optional rows for social sharing above them
 * and a strip of the chosen targets at the top. Store data and the caller's filters go through
 * listShareTargets, which also gets the sections the user has expanded. A press on a row toggles
 * it in a map keyed by keyOfTarget, and the caller then receives the complete selection. There is
 * no submit step here, so the caller has to keep the latest selection itself.
 */
import { OrderedMap } from 'immutable';
import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { APP_LOGO_ICON_NAME, AppIcon } from 'common-components/icons/AppIcon';
import { AntDesign } from 'common-components/icons/iconSets';
import { PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_H_MEDIUM, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { SectionList, type SectionListHandle } from 'platform/lists';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { ChosenStrip } from './ChosenStrip';
import {
  type ConversationTest,
  keyOfTarget,
  listShareTargets,
  type LongSection,
  type ShareEntry,
  type ShareSection,
  type ShareTarget,
} from './shareTargets';
import { PassingTarget, ShareTargetRow, TARGET_ROW_HEIGHT, TargetAvatar } from './ShareTargetRow';

interface ShareTargetListProps {
  /** Each callback adds a row above the list. */
  onShareZelto?(): void;
  onShareFacebook?(): void;
  /** Filter for conversations other than rooms; by default all are listed. */
  shouldAcceptRecentConversation?: ConversationTest;
  /**
   * Filter for rooms, separate from the one for other conversations.
   */
  shouldAcceptRoom?: ConversationTest;
  /** Receives all selected targets, in the order they were selected. */
  onChangeSelections?(selections: ShareTarget[]): void;
  /** Whether several targets can be selected. */
  multiple?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Used for the header style and for the sizes below, which must agree with what is drawn. A
 * section with five rows takes 24 + 5 * 60 = 324.
 */
const HEADER_HEIGHT = 24;
const SIZES = { header: HEADER_HEIGHT, item: TARGET_ROW_HEIGHT };

/**
 * A row that runs an action at once. It belongs to the list header and not to a section, so it
 * can't be chosen and has no check mark.
 */
function SocialRow({ icon, label, onPress }: { icon: ReactNode; label: string; onPress(): void }) {
  return (
    <Touchable hitSlop={null} style={styles.row} onPress={onPress}>
      <View style={styles.icon}>{icon}</View>
      <Text numberOfLines={1} style={[styles.label, ONE_LINE_TEXT]}>
        {label}
      </Text>
    </Touchable>
  );
}

/**
 * Collects all that the sections depend on and builds them again only when one of these changes.
 * Filters written inline by the caller are new on each render and defeat that, so they should have
 * a stable identity.
 */
function useSections(props: ShareTargetListProps, expanded: readonly LongSection[]): ShareSection[] {
  const { shouldAcceptRecentConversation, shouldAcceptRoom } = props;
  const conversations = useSelector(selectConversations);
  const contacts = useSelector(selectContacts);
  const messages = useSelector(selectMessages);
  const threads = useSelector(selectMessageThreads);
  const userId = useSelector(selectUserId);
  return useMemo(() => {
    const accepted = { shouldAcceptRecentConversation, shouldAcceptRoom };
    return listShareTargets({ conversations, contacts, messages, threads, userId, expanded, ...accepted });
  }, [conversations, contacts, messages, threads, userId, expanded, shouldAcceptRecentConversation, shouldAcceptRoom]);
}

/** Lets the user choose where to share something: conversations, rooms and people. */
export function ShareTargetList(props: ShareTargetListProps) {
  const { onShareZelto, onShareFacebook, onChangeSelections, multiple = true, style } = props;
  // Sections whose "view more" row has been pressed. They stay expanded until the list is
  // unmounted.
  const [expanded, setExpanded] = useState<readonly LongSection[]>([]);
  // Holds the targets themselves and not just their keys, so the strip can still draw one that the
  // sections no longer contain.
  const [chosen, setChosen] = useState(() => OrderedMap<string, ShareTarget>());
  const sections = useSections(props, expanded);
  const list = useRef<SectionListHandle>(null);

  // Depends on chosen, so rows always get a function that knows the current map. Without that
  // dependency a memoized row could start from an old map and lose selections made since.
  const toggle = useCallback(
    (target: ShareTarget) => {
      // A person and their own room can have the same id, so the id alone wouldn't tell them
      // apart.
      const key = keyOfTarget(target);
      // A target that is removed and selected again goes to the end of the order.
      const next = chosen.has(key) ? chosen.delete(key) : chosen.set(key, target);
      setChosen(next);
      // Called from the press and not from a state updater, which React may run twice. Removing
      // the last target reports an empty array.
      onChangeSelections?.([...next.values()]);
    },
    [chosen, onChangeSelections],
  );
  // Adding to a new array changes its identity, which makes useSections build the sections again.
  const expand = (section: LongSection) => setExpanded([...expanded, section]);

  // Scrolls to the row of a target pressed in the strip and centers it.
  function showInList({ type, data: { id } }: ShareTarget) {
    // Looks only in the section whose key equals the target's type, because the same id may also
    // occur in another one.
    const sectionIndex = sections.findIndex(({ key }) => key === type);
    // A missing section and a row that isn't listed, for instance because its section isn't
    // expanded, both end as -1 and leave the list where it is. The third row of the second section
    // gives sectionIndex 1 and itemIndex 2.
    const itemIndex = sections[sectionIndex]?.data.findIndex(({ data }) => data.id === id) ?? -1;
    if (itemIndex >= 0) list.current?.scrollToLocation({ sectionIndex, itemIndex, animated: true, viewPosition: 0.5 });
  }

  // Draws both kinds of entries. The "view more" row has the same height as a target, as the list
  // knows only one item size.
  function renderItem(entry: ShareEntry) {
    if (entry.type === 'type-view-more') {
      return (
        <Touchable hitSlop={null} style={[styles.row, styles.more]} data={entry.data.id} onPress={expand}>
          <Text style={styles.moreLabel}>{commonLabels.viewMore}</Text>
        </Touchable>
      );
    }
    // The check for "view more" above has returned already, so the entry is a real target here and
    // has a key.
    return <ShareTargetRow target={entry} isChosen={chosen.has(keyOfTarget(entry))} multiple={multiple} onPress={toggle} />;
  }

  // The chosen map is also passed as extraData, because a toggle leaves the sections unchanged.
  return (
    <View style={[FULL_FLEX_WHITE_BACKGROUND, style]}>
      <ChosenStrip>
        {Array.from(chosen, ([key, target]) => (
          <TargetAvatar key={key} target={target} size={40} onPress={() => showInList(target)} />
        ))}
      </ChosenStrip>
      <SectionList
        ref={list}
        sections={sections}
        keyOf={({ data }) => data.id}
        sizes={SIZES}
        extraData={chosen}
        keyboardShouldPersistTaps="always"
        contentContainerStyle={styles.content}
        ListHeaderComponent={
          <>
            {onShareZelto ? (
              <SocialRow
                icon={
                  <View style={styles.logo}>
                    <AppIcon name={APP_LOGO_ICON_NAME} size={18} color="white" />
                  </View>
                }
                label={commonSentences.shareToZelto}
                onPress={onShareZelto}
              />
            ) : null}
            {onShareFacebook ? (
              <SocialRow
                icon={<AntDesign name="facebook-square" size={24} color="#3b5998" />}
                label={commonSentences.shareToFacebook}
                onPress={onShareFacebook}
              />
            ) : null}
          </>
        }
        ListEmptyComponent={<Text style={styles.nobody}>{commonSentences.friendNotFound}</Text>}
        ListFooterComponent={<View style={styles.end} />}
        renderSectionHeader={({ title }) => (
          <Text role="heading" aria-level={2} numberOfLines={1} style={[styles.header, ONE_LINE_TEXT]}>
            {title}
          </Text>
        )}
        renderItem={renderItem}
        renderPassing={(entry) =>
          entry.type === 'type-view-more' ? renderItem(entry) : <PassingTarget target={entry} multiple={multiple} />
        }
      />
    </View>
  );
}

/**
 * The logo is 23 wide but sits in a box of 24, the size of the other icon, so that both labels
 * start at the same place.
 */
const styles = StyleSheet.create({
  content: { paddingTop: PADDING_V },
  header: {
    ...FLATTEN_STYLES.captionText,
    height: HEADER_HEIGHT,
    lineHeight: HEADER_HEIGHT,
    paddingHorizontal: MARGIN_H_MEDIUM,
    color: TEXT_BLACK_SECONDARY,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    height: TARGET_ROW_HEIGHT,
    paddingHorizontal: MARGIN_H_MEDIUM,
  },
  icon: { ...FLATTEN_STYLES.centerAllContainer, width: 24 },
  logo: { ...FLATTEN_STYLES.centerAllContainer, width: 23, height: 23, borderRadius: 3, backgroundColor: PRIMARY },
  label: { ...FLATTEN_STYLES.subtitle1Text, flex: 1, color: TEXT_BLACK_PRIMARY },
  more: { justifyContent: 'center' },
  moreLabel: { ...FLATTEN_STYLES.subtitle2Text, color: PRIMARY },
  nobody: { ...FLATTEN_STYLES.body1Text, padding: MARGIN_H_MEDIUM, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  end: { height: BOTTOM_SAFE_SPACE_HEIGHT },
});
