/*
 * Lists the people the user has blocked and lets them be unblocked one by one. Row order lives in
 * component state, apart from the contacts in the store: blocked ids are added to it as they
 * appear, but a contact that stops being blocked keeps its row. Only a finished unblocking or a
 * reload takes rows away, so the list doesn't jump while a request is running.
 */
import { useCallback, useMemo, useState } from 'react';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { OnlineBadge } from 'common-components/people/OnlineBadge';
import { PRIMARY_DARK, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { getBlockedList, type ListRequest, unblockUsers } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { LoadedPeople, type PeopleTabProps } from './LoadedPeople';
import { addRows, listBlocked, NO_ROWS, removeRow } from './model/order';
import { Person, PersonRow, ROW_HEIGHT } from './Person';

function BlockedUserRow({ id, onUnblock }: { id: string; onUnblock(id: string): void }) {
  // Each row selects its own contact, and a placeholder of equal height keeps the list steady if
  // the contact is absent.
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(id));
  if (!contact) return <LoadingPlaceholder style={{ height: ROW_HEIGHT }} />;

  const { blocking, onlineStatus, connect = false, isFriend = false } = contact;
  const badge = onlineStatus && (
    <OnlineBadge {...onlineStatus} {...{ connect, isFriend }} height={18} limitOfflineTime={TIME_DAY} />
  );
  // until the service responds
  const isWaiting = !blocking;
  const color = isWaiting ? TEXT_BLACK_HINT_DISABLE : PRIMARY_DARK;
  return (
    <PersonRow>
      <Person contact={contact} badge={badge} />
      <BorderedButton
        text={commonLabels.unblock}
        textColor={color}
        borderColor={color}
        disabled={isWaiting}
        data={id}
        onPress={onUnblock}
      />
    </PersonRow>
  );
}

export function BlockedUserList(props: PeopleTabProps) {
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<RootState>();
  const contacts = useSelector(selectContacts);
  const blockedIds = useMemo(() => (contacts ? listBlocked(contacts) : []), [contacts]);
  const [held, setRows] = useState(NO_ROWS);
  // addRows must return `held` itself when there is nothing to add, otherwise this update during
  // render would repeat without end.
  const rows = addRows(held, blockedIds);
  if (rows !== held) setRows(rows);

  // Reads the store after the request has ended, since the contacts from the render that created
  // this callback would be out of date. If `blocking` is set again the row stays and its button
  // works once more. The functional update lets several unblockings finish in any order without
  // restoring each other's rows.
  const unblock = useCallback(
    (id: string) => {
      // keep a row in place if its unblocking failed
      const remove = () => !selectContacts(getState())?.get(id)?.blocking && setRows((latest) => removeRow(latest, id));
      void dispatch(unblockUsers([id])).then(remove);
    },
    [dispatch, getState],
  );
  // `size` comes after the spread, so pages hold 50 whatever the request says.
  const load = useCallback((request: ListRequest) => dispatch(getBlockedList({ ...request, size: 50 })), [dispatch]);
  const renderRow = useCallback((id: string) => <BlockedUserRow id={id} onUnblock={unblock} />, [unblock]);
  // Emptying the rows drops the held order; the next render fills them again from the contacts
  // still blocked.
  const reload = useCallback(() => setRows(NO_ROWS), []);
  return <LoadedPeople {...props} ids={rows.ids} renderRow={renderRow} load={load} onReload={reload} />;
}
