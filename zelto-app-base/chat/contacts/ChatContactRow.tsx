/*
 * Draws one row of the chat contact list from an id alone. The row reads its contact from the
 * store, and `memo` skips it when neither the id nor `onOptions` has changed. A press on the
 * person goes to the `openChat` operation, while a long press there and both gestures on the more
 * button pass the id to `onOptions`.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { MoreButton } from 'common-components/buttons/MoreButton';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { StreamStatusBadge } from 'common-components/live/StreamStatusBadge';
import { OnlineBadge } from 'common-components/people/OnlineBadge';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { Person, PersonRow, ROW_HEIGHT } from './Person';

interface ChatContactRowProps {
  id: string;
  /**
   * Keep this function the same between renders, otherwise `memo` has no effect and each row
   * renders with its list.
   */
  onOptions(id: string): void;
}

/** A chat contact. A press opens the chat. */
export const ChatContactRow = memo(function ChatContactRow({ id, onOptions }: ChatContactRowProps) {
  // Can be undefined while the list holds its order, as `addRows` keeps ids that have left the
  // store. The placeholder then has the height of a row, so the rows below don't move.
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(id));
  const openChat = useOperation('openChat');
  if (!contact) return <LoadingPlaceholder style={styles.missing} />;

  const { onlineStatus } = contact;
  const badge = onlineStatus && <OnlineBadge {...onlineStatus} height={18} limitOfflineTime={TIME_DAY} />;
  return (
    <PersonRow>
      <Touchable
        hitSlop={null}
        style={styles.person}
        onPress={() => void openChat({ userIds: [id] })}
        onLongPress={() => onOptions(id)}
      >
        <Person contact={contact} badge={badge} />
      </Touchable>
      <StreamStatusBadge streamerId={id} />
      <MoreButton data={id} color={TEXT_BLACK_HINT_DISABLE} onPress={onOptions} onLongPress={onOptions} />
    </PersonRow>
  );
});

const styles = StyleSheet.create({
  person: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, height: '100%' },
  missing: { height: ROW_HEIGHT },
});
