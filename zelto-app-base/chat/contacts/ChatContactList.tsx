import { isEqual } from 'es-toolkit';
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import type { ListHandle, ScrollEvent } from 'platform/lists';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { getChatContactList, type ListRequest } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { ChatContactRow } from './ChatContactRow';
import { LoadedPeople, type PeopleTabProps } from './LoadedPeople';
import { addRows, type HeldRows, NO_ROWS, removeRow, sortChatContacts } from './model/order';

/** Once scrolled this far, in px, the user is reading the list. */
const READING_OFFSET = 12;

/**
 * Rows are sorted only while the list is at its top. Further down the order is fixed, so that rows don't move under the
 * user's finger.
 */
function useOrderedRows() {
  const contacts = useSelector(selectContacts);
  const streams = useSelector(selectChatCamStreamMap);
  const sortedIds = useMemo(() => (contacts ? sortChatContacts(contacts, streams) : []), [contacts, streams]);
  const [rows, setRows] = useState<HeldRows>(NO_ROWS);
  const [isHeld, setHeld] = useState(false);

  function arrange(): HeldRows {
    if (isHeld) return addRows(rows, sortedIds);
    return isEqual(rows.ids, sortedIds) ? rows : { ids: sortedIds, goneIds: [] };
  }
  const arranged = arrange();
  if (arranged !== rows) setRows(arranged);
  return { ids: arranged.ids, setRows, isHeld, setHeld };
}

/** The user's chat contacts, online people first. */
export function ChatContactList(props: PeopleTabProps) {
  const dispatch = useDispatch<Dispatch>();
  const showChatContactOptions = useOperation('showChatContactOptions');
  const { ids, setRows, isHeld, setHeld } = useOrderedRows();
  const list = useRef<ListHandle>(null);
  // otherwise the list keeps its position at the person who was on top before
  useLayoutEffect(() => {
    if (!isHeld) list.current?.scrollToOffset({ offset: 0 });
  }, [isHeld]);

  const showOptions = useCallback(
    (id: string) => {
      const remove = () => setRows((rows) => removeRow(rows, id));
      void showChatContactOptions(id, { onDelete: remove, onBlock: remove });
    },
    [showChatContactOptions, setRows],
  );
  const load = useCallback((request: ListRequest) => dispatch(getChatContactList({ ...request, size: 2000 })), [dispatch]);
  const renderRow = useCallback((id: string) => <ChatContactRow id={id} onOptions={showOptions} />, [showOptions]);
  return (
    <LoadedPeople
      {...props}
      ref={list}
      ids={ids}
      renderRow={renderRow}
      load={load}
      onReload={useCallback(() => setRows(NO_ROWS), [setRows])}
      onScroll={({ offset }: ScrollEvent) => setHeld(offset > READING_OFFSET)}
    />
  );
}
