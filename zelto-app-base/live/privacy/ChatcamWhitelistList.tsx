/*
 * Lists the invited people as contact rows, each with a button to remove that person. The
 * component keeps no state: the set comes in from the parent and a press only reports the id, so a
 * row disappears once the parent passes a set without it. Ids and the row renderer are memoized so
 * that an unrelated render gives the list the same values again.
 */
import type { Set } from 'immutable';
import { useCallback, useMemo, type ReactNode } from 'react';
import { StyleSheet, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { ContactRow } from 'common-components/people/ContactRow';
import { BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import { commonLabels } from 'zelto-app-base/strings/common';

interface ChatcamWhitelistListProps {
  /**
   * Shown as an empty list while it is missing.
   */
  whiteList?: Set<string>;
  /** Scrolls together with the list. */
  ListHeaderComponent?: ReactNode;
  showsVerticalScrollIndicator?: boolean;
  contactNameStyle?: StyleProp<TextStyle>;
  /**
   * Replaces the default margins and border instead of adding to them. The minimum row height
   * still applies unless this style overrides it, as it comes later in the style array.
   */
  contactContainerStyle?: StyleProp<ViewStyle>;
  removeContactButtonColor?: string;
  /**
   * Passed to the button unchanged, with the id as its `data`, so rows need no closure of their
   * own. The button is drawn even without a handler.
   */
  onRemoveContact?(id: string): void;
}

/**
 * Avatar plus padding above and below. It serves both as the list's estimate and as the minimum
 * height of a row, so the two stay in step.
 */
const ROW_HEIGHT = AVATAR_SIZE_MEDIUM + 2 * PADDING_V;

/** The people that the user has invited to watch. */
export function ChatcamWhitelistList({
  whiteList,
  ListHeaderComponent,
  showsVerticalScrollIndicator = false,
  contactNameStyle = styles.name,
  contactContainerStyle = styles.contact,
  removeContactButtonColor = TEXT_BLACK_SECONDARY,
  onRemoveContact,
}: ChatcamWhitelistListProps) {
  // `toArray` builds a new array on each call. An immutable set is replaced when its content
  // changes, so comparing the reference is enough.
  const ids = useMemo(() => whiteList?.toArray() ?? [], [whiteList]);
  // Everything the row takes from the props must be in the dependencies, or rows would keep an old
  // style or handler. A parent that passes a new function on each render undoes the memoization.
  const renderItem = useCallback(
    (id: string) => (
      <ContactRow id={id} nameStyle={contactNameStyle} style={[styles.row, contactContainerStyle]}>
        <CloseButton
          accessibilityLabel={commonLabels.delete}
          appearanceType="icon-background"
          size={18}
          tintColor={removeContactButtonColor}
          data={id}
          onPress={onRemoveContact}
        />
      </ContactRow>
    ),
    [contactNameStyle, contactContainerStyle, removeContactButtonColor, onRemoveContact],
  );
  // The ids can serve as keys because a set holds no duplicates.
  return (
    <List
      data={ids}
      keyOf={(id) => id}
      renderItem={renderItem}
      estimatedItemSize={ROW_HEIGHT}
      showsVerticalScrollIndicator={showsVerticalScrollIndicator}
      style={FULL_FLEX}
      ListHeaderComponent={ListHeaderComponent}
    />
  );
}

const styles = StyleSheet.create({
  row: { minHeight: ROW_HEIGHT },
  contact: {
    marginHorizontal: MARGIN_H,
    paddingHorizontal: MARGIN_H,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
  },
  name: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_PRIMARY },
});
