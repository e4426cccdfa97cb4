/*
 * Shows the search history from the store as a list, or a hint with an animation while it is
 * empty. Entries are of two kinds: users, which open the user's page, and texts, which open the
 * results again. Either press first dispatches the entry to the history and then navigates, so the
 * order follows the last use. No component state is involved; the list changes when the stored
 * history does.
 */
import { orderBy } from 'es-toolkit';
import { useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { ContactRow } from 'common-components/people/ContactRow';
import {
  BORDER,
  PRIMARY_DARK,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE, FULL_FLEX_WHITE_BACKGROUND, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { Lottie } from 'platform/effects';
import { List } from 'platform/lists';
import { isMotionReduced } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { openUserPage } from 'zelto-app-base/people/openers';
import type { Dispatch } from 'zelto-app-base/store/types';
import { hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectSearchHistory } from './history/selectors';
import { addSearchHistory, type SearchHistoryEntry } from './history/state';
import { openSearchResult, type SearchScope } from './openers';
import animation from './search.json';

/**
 * Shared by the box of the history icon and the avatar, so both kinds of row begin with the same
 * width. The icons scale with it: 0.9 * 28 = 25.2 and 0.7 * 28 = 19.6.
 */
const ICON_BOX = 28;

/**
 * The animation is decoration and therefore hidden from screen readers. It takes half the screen
 * width and doesn't start by itself when reduced motion is on.
 */
function NoSearches() {
  return (
    <View style={[FULL_FLEX_WHITE_BACKGROUND, styles.empty]}>
      <Text style={styles.hint}>{hints.searchOnAppHint}</Text>
      <View aria-hidden>
        <Lottie source={animation} width={DeviceInfo.screenWidth / 2} autoplay={!isMotionReduced()} />
      </View>
    </View>
  );
}

function Header() {
  return (
    <View style={styles.header}>
      <Text role="heading" aria-level={2} numberOfLines={1} style={styles.title}>
        {commonLabels.recentSearch}
      </Text>
      <Text style={styles.edit}>{commonLabels.edit}</Text>
    </View>
  );
}

function SearchedText({ text, onPress }: { text: string; onPress(): void }) {
  return (
    <Touchable hitSlop={null} style={styles.row} onPress={onPress}>
      <View style={styles.icon}>
        <MaterialCommunityIcons name="history" size={0.9 * ICON_BOX} color={TEXT_BLACK_HINT_DISABLE} />
      </View>
      <Text numberOfLines={1} style={[styles.text, ONE_LINE_TEXT]}>
        {text}
      </Text>
      <AppIcon name="search" size={0.7 * ICON_BOX} color={TEXT_BLACK_HINT_DISABLE} />
    </Touchable>
  );
}

interface RecentSearchesProps {
  componentId: string;
  /**
   * Tab on which the results open when a text is searched again.
   */
  scope?: SearchScope;
}

/** The user's recent searches and the people found, newest first. */
export function RecentSearches({ componentId, scope }: RecentSearchesProps) {
  const dispatch = useDispatch<Dispatch>();
  const history = useSelector(selectSearchHistory);
  // A missing history counts as empty. The values are copied into a new array, so sorting leaves
  // the store untouched, and the memo sorts again only when the history changes. Entries created
  // at 100, 300 and 200 are shown as 300, 200, 100.
  const entries = useMemo(() => orderBy([...(history?.values() ?? [])], ['createdTimeMs'], ['desc']), [history]);
  if (!entries.length) return <NoSearches />;

  // The `type` tells the payloads apart: a user entry carries a `contactId`, the other kind a
  // `text`.
  function renderEntry(entry: SearchHistoryEntry) {
    // searching again moves the entry to the top
    const keep = () => dispatch(addSearchHistory(entry));
    if (entry.type === 'user') {
      const { contactId } = entry.payload;
      const open = () => {
        keep();
        dispatch(openUserPage({ componentId, id: contactId }));
      };
      return (
        <ContactRow
          id={contactId}
          avatarSize={ICON_BOX}
          nameStyle={styles.name}
          disabled={false}
          style={[styles.row, styles.person]}
          onPress={open}
        />
      );
    }
    const { text } = entry.payload;
    // Passes the entry's own id along, so that opening a person from the results can remove this
    // text from the history.
    const search = () => {
      keep();
      dispatch(openSearchResult({ searchText: text, searchHistoryId: entry.id, initTab: scope }));
    };
    return <SearchedText text={text} onPress={search} />;
  }
  return (
    <List
      data={entries}
      keyOf={({ id }) => id}
      renderItem={renderEntry}
      sizes={{ '': ROW_HEIGHT }}
      ListHeaderComponent={<Header />}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      style={styles.list}
    />
  );
}

/**
 * May stand below the component because it is read on render, after the whole module has run.
 */
const ROW_HEIGHT = 44;

/**
 * Base of the header and the rows, which keeps their spacing equal. `as const` preserves the
 * literal types that the style types require.
 */
const row = { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, paddingHorizontal: MARGIN_H_MEDIUM } as const;

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: MARGIN_H_LARGE, padding: MARGIN_H_LARGE },
  hint: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  list: { backgroundColor: 'white' },
  header: { ...row, minHeight: 40 },
  title: { ...FLATTEN_STYLES.h6Text, ...FONT_WEIGHT_500_STYLE, flex: 1, color: TEXT_BLACK_PRIMARY },
  edit: { ...FLATTEN_STYLES.italic2Text, color: PRIMARY_DARK },
  row: { ...row, flex: 1, borderBottomWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  person: { gap: 0 },
  icon: { ...FLATTEN_STYLES.centerAllContainer, width: ICON_BOX },
  text: { ...FLATTEN_STYLES.body1Text, flex: 1, color: TEXT_BLACK_SECONDARY },
  name: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
});
