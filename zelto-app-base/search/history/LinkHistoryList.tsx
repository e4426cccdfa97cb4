/*
 * Lists the opened links with a preview and a button to delete each one. Rows come straight from
 * the store: deleting dispatches an action, the selector returns a new map, and the list is drawn
 * from that. Unlike the list of people it holds no copy of its own, so a link that is opened again
 * moves to the top at once.
 */
import { useCallback } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { LinkPreview } from 'common-components/links/LinkPreview';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, MARGIN_V, TABLET_GAP_H } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FULL_FLEX } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectLinkHistory } from './selectors';
import { type LinkEntry, removeLinkEntry } from './state';

/** The links that the user has opened, newest first. */
export function LinkHistoryList() {
  const dispatch = useDispatch<Dispatch>();
  const links = useSelector(selectLinkHistory);
  // The link is also the key of its entry in the store, so it is all that the removal needs.
  const renderItem = useCallback(
    ({ link }: LinkEntry) => (
      <View style={ROW_STYLE}>
        <LinkPreview link={link} style={FULL_FLEX} />
        <CloseButton
          appearanceType="icon-background"
          tintColor={TEXT_BLACK_SECONDARY}
          accessibilityLabel={commonLabels.delete}
          data={link}
          onPress={(pressed) => dispatch(removeLinkEntry({ link: pressed }))}
        />
      </View>
    ),
    [dispatch],
  );
  // The map ends with the newest entry, so a copy of it is reversed. Before there is a history,
  // the list is empty.
  return (
    <List
      data={[...(links?.values() ?? [])].reverse()}
      keyOf={({ link }) => link}
      renderItem={renderItem}
      estimatedItemSize={112}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: MARGIN_V,
    paddingRight: MARGIN_H_MEDIUM,
    backgroundColor: 'white',
  },
  card: { marginHorizontal: TABLET_GAP_H },
});

/**
 * On tablets this is an array within an array, which React Native flattens. On phones the second
 * item is `false` and has no effect.
 */
const ROW_STYLE: StyleProp<ViewStyle> = [styles.row, DeviceInfo.isTablet && [CARD_SHADOW_CONTAINER, styles.card]];
