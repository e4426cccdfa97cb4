/*
 * Lists the visited people with the time of the last visit and a button to delete the entry. The
 * store's history does not reach the list directly: `useSteadyHistory` holds back a mere change of
 * order while the list is visible. Deleting goes through the store, and the smaller history is
 * then taken over at once.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { ContactRow } from 'common-components/people/ContactRow';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_CONVERSATION, MARGIN_H_MEDIUM, PADDING_V } from 'common-components/theme/dimensions';
import { CAPTION_TEXT } from 'common-components/theme/styles';
import { useMinuteTick } from 'common-components/time/minuteTicker';
import { List } from 'platform/lists';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { getTimeAgoString } from 'zelto-app-base/strings/relativeTime';
import { selectUserPageHistory } from './selectors';
import { type HistoryEntry, removeUserPageEntry } from './state';

/**
 * The avatar with padding above and below. The list gets this as the size of a row, so content
 * that makes rows taller needs a new value here.
 */
const ROW_HEIGHT = AVATAR_SIZE_CONVERSATION + 2 * PADDING_V;

function LastTime({ updateTimeMs }: HistoryEntry) {
  // The text depends on the current time as well as on the entry, so it would go stale without a
  // tick.
  useMinuteTick(true);
  return (
    <Text numberOfLines={1} style={[CAPTION_TEXT, styles.time]}>
      {`${commonLabels.lastTime}: ${getTimeAgoString(updateTimeMs)}`}
    </Text>
  );
}

/**
 * Keeps the order while the list is visible. People opened from here move to the top only after another tab was shown.
 */
function useSteadyHistory(active: boolean) {
  const history = useSelector(selectUserPageHistory);
  const [shown, setShown] = useState(history);
  // Setting state while drawing makes React draw this component again before its children, so the
  // old order never flashes up. The first comparison ends the repetition. Visiting one of three
  // people again keeps the size at 3, so the old order stays; deleting one makes it 2, and the new
  // history is shown even while visible, including any order held back until then.
  if (shown !== history && (!active || shown?.size !== history?.size)) setShown(history);
  return shown;
}

/** The people whose pages the user has visited, newest first. */
export function HistoryPeopleList({ active }: { active: boolean }) {
  const dispatch = useDispatch<Dispatch>();
  const history = useSteadyHistory(active);
  const renderItem = useCallback(
    (entry: HistoryEntry) => (
      <ContactRow
        id={entry.id}
        avatarSize={AVATAR_SIZE_CONVERSATION}
        renderBelow={() => <LastTime {...entry} />}
        disabled={false}
        style={styles.row}
      >
        <CloseButton
          appearanceType="icon-border"
          tintColor={TEXT_BLACK_SECONDARY}
          accessibilityLabel={commonLabels.delete}
          data={entry.id}
          onPress={(id) => dispatch(removeUserPageEntry({ id }))}
        />
      </ContactRow>
    ),
    [dispatch],
  );
  // The spread makes a new array, so `reverse` does not touch the store's data. A null history
  // gives an empty list.
  return (
    <List
      data={[...(history?.values() ?? [])].reverse()}
      keyOf={({ id }) => id}
      renderItem={renderItem}
      sizes={{ '': ROW_HEIGHT }}
      showsVerticalScrollIndicator={false}
      style={styles.list}
    />
  );
}

const styles = StyleSheet.create({
  list: { backgroundColor: 'white' },
  row: { flex: 1, paddingHorizontal: MARGIN_H_MEDIUM },
  time: { color: TEXT_BLACK_SECONDARY },
});
