/*
 * Lists suggested people, whose ids live in the store, with a way to open or dismiss each. To keep
 * an unvisited card cheap, it draws a few rows until the card first gains focus, then all of them
 * from then on. Further pages are requested only while the card has focus. Dismissing a person
 * goes through the store too, and the shorter list comes back through the selector.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Ionicons, MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { Offer } from 'common-components/offers/Offer';
import { UserName } from 'common-components/people/UserName';
import { UserSummaryCard } from 'common-components/people/UserSummaryCard';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE, FULL_FLEX } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { screenSize } from 'platform/device';
import { animateNextLayout } from 'platform/layout';
import { List } from 'platform/lists';
import { getFriendSuggestions, removeFriendSuggestions } from 'zelto-app-base/people/operations';
import { selectSuggestionNextToken } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { titleStrings } from 'zelto-app-base/strings/app';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { CARD_MARGIN_H, CardHeader, CardPage, type HomeCardProps } from './CardPage';
import { useFocused } from './useFocused';

/** How many rows are drawn before the user reaches the card. */
const ROWS_AHEAD = 4;
/**
 * Height of a row with its margins. The list uses it as an estimate, and the row's minimum height
 * is derived from it.
 */
const ROW_HEIGHT = 230;

/**
 * Works from the id alone; name and summary are left to the components that receive it.
 */
function Suggestion({ id }: { id: string }) {
  const dispatch = useDispatch<Dispatch>();
  const openUserPage = useOperation('openUserPage');
  const open = () => void openUserPage({ id });

  // The animation has to be announced before the dispatch, because it applies to the next layout,
  // the one in which the row disappears.
  function drop() {
    animateNextLayout();
    void dispatch(removeFriendSuggestions([id]));
  }

  return (
    <View style={styles.suggestion}>
      <View style={styles.top}>
        <UserName userId={id} numberOfLines={2} style={styles.name} onPress={open} />
        <Touchable accessibilityLabel={commonLabels.ignore} hitSlop={13} onPress={drop}>
          <MaterialCommunityIcons name="close" size={18} color={TEXT_BLACK_SECONDARY} />
        </Touchable>
      </View>
      <UserSummaryCard id={id} fullNameHidden chatButtonHidden onAvatarPress={open} />
    </View>
  );
}

/**
 * Defined outside the component so that the list gets the same function at each render.
 */
const renderSuggestion = (id: string) => <Suggestion id={id} />;

/** People whom the user may know. */
export function FriendSuggestionCard({ id, style }: HomeCardProps) {
  const ids = useSelector((state: RootState) => state.contactState.friendSuggestionIds);
  // Only null marks the end. An undefined token, as before a first load, still allows a request.
  const isEnd = useSelector((state: RootState) => selectSuggestionNextToken(state) === null);
  const isFocused = useFocused(id);
  // once all rows were drawn, keep them, so that nothing moves and the scroll position is kept
  const [isSeen, setSeen] = useState(isFocused);
  // Setting state during render makes React repeat the render at once, so the short list isn't
  // shown to a user who has just arrived. The check of isSeen prevents an endless loop.
  if (isFocused && !isSeen) setSeen(true);
  const dispatch = useDispatch<Dispatch>();
  if (ids.isEmpty()) {
    return (
      <CardPage style={style}>
        <CardHeader text={titleStrings.friendSuggestions} />
        <Offer
          picture={<Ionicons name="ios-contacts" size={Math.min(screenSize().width / 3, 120)} color={TEXT_BLACK_HINT_DISABLE} />}
          message={commonHints.listIsEmpty}
        />
      </CardPage>
    );
  }
  // With 12 ids an unvisited card draws 4 rows; the first focus brings all 12, and they stay after
  // the user leaves. The few rows drawn ahead may end within the screen, which counts as reaching
  // the end, so without the focus check a card nobody looks at could load more. The rows bring
  // their own boxes, hence no CardPage here.
  return (
    <View style={[FULL_FLEX, style]}>
      <List
        data={(isSeen ? ids : ids.take(ROWS_AHEAD)).toArray()}
        keyOf={(each) => each}
        renderItem={renderSuggestion}
        estimatedItemSize={ROW_HEIGHT}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="always"
        contentContainerStyle={styles.content}
        ListHeaderComponent={<CardHeader text={titleStrings.friendSuggestions} />}
        onEndReached={isFocused && !isEnd ? () => void dispatch(getFriendSuggestions(10, false)) : undefined}
      />
    </View>
  );
}

/**
 * The minimum height leaves out the two vertical margins, since ROW_HEIGHT includes them: with
 * margins of 8 it would be 230 - 16 = 214. A longer name can still make the row taller.
 */
const styles = StyleSheet.create({
  content: { paddingBottom: MARGIN_V },
  suggestion: {
    ...FLATTEN_STYLES.shadow5,
    gap: MARGIN_H_MEDIUM,
    minHeight: ROW_HEIGHT - 2 * MARGIN_V,
    marginVertical: MARGIN_V,
    marginHorizontal: CARD_MARGIN_H,
    padding: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: 'white',
  },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: MARGIN_H_MEDIUM },
  name: { ...FONT_WEIGHT_300_STYLE, flex: 1, fontSize: 20, color: TEXT_BLACK_PRIMARY },
});
