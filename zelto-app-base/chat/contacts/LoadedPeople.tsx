import { identity } from 'es-toolkit';
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { EmptyList, type Outcome } from 'common-components/indicators/EmptyList';
import { usePull } from 'common-components/indicators/usePull';
import { List, type ListProps } from 'platform/lists';
import { REFRESH_TIMEOUT } from 'zelto-app-base/model/appConstants';
import type { PagingToken } from 'zelto-app-base/model/records';
import { PassingPerson, ROW_HEIGHT } from './Person';

interface PageRequest {
  nextToken?: PagingToken;
  refresh: boolean;
}

/** Props that the page passes to each of its people tabs. */
export interface PeopleTabProps extends Pick<
  ListProps<string>,
  'style' | 'contentContainerStyle' | 'showsVerticalScrollIndicator'
> {
  /** Whether the tab is visible. The list is reloaded each time it becomes visible. */
  active: boolean;
  /** Shown when the list is empty. */
  ListEmptyComponent?: ReactNode;
}

interface LoadedPeopleProps extends PeopleTabProps, Pick<ListProps<string>, 'onScroll' | 'ref'> {
  ids: readonly string[];
  renderRow(id: string): ReactNode;
  /** Loads a page of people into the store. Returns nothing if that fails. */
  load(request: PageRequest): Promise<{ nextToken: PagingToken } | undefined>;
  /** Called when the list is reloaded from the start. */
  onReload(): void;
}

const renderPassing = (id: string) => <PassingPerson id={id} />;
const FIXED_SIZES = { '': ROW_HEIGHT };
const PULL_OPTIONS = { patience: REFRESH_TIMEOUT, hapticFeedbackEnable: false };

/** A list of people from the store that loads more from the service page by page. */
export function LoadedPeople(props: LoadedPeopleProps) {
  const { ids, active, renderRow, load, onReload, ListEmptyComponent, contentContainerStyle, ...rest } = props;
  const [nextToken, setNextToken] = useState<PagingToken>();
  const [outcome, setOutcome] = useState<Outcome>();
  const latestLoad = useRef<object>(undefined);

  const loadPage = useCallback(
    async (request: PageRequest) => {
      const own = (latestLoad.current = {});
      setOutcome(undefined);
      const page = await load(request);
      if (latestLoad.current !== own) return;
      setNextToken(page?.nextToken);
      setOutcome(page ? 'loaded' : 'failed');
    },
    [load],
  );
  const reload = useCallback(() => {
    onReload();
    setNextToken(undefined);
    return loadPage({ refresh: true });
  }, [loadPage, onReload]);
  const hasBegun = useRef(false);
  useEffect(() => {
    if (active || !hasBegun.current) void reload();
    hasBegun.current = true;
  }, [active, reload]);
  const refresh = useCallback((onDone: () => void) => void reload().then(onDone), [reload]);
  const { isRefreshing, pull } = usePull(refresh, PULL_OPTIONS);

  return (
    <List
      showsVerticalScrollIndicator={false}
      {...rest}
      data={ids}
      keyOf={identity}
      renderItem={renderRow}
      renderPassing={renderPassing}
      sizes={FIXED_SIZES}
      keyboardShouldPersistTaps="always"
      refreshing={isRefreshing}
      onRefresh={pull}
      onEndReached={nextToken ? () => void loadPage({ nextToken, refresh: false }) : undefined}
      contentContainerStyle={[contentContainerStyle, ids.length === 0 && EMPTY]}
      ListEmptyComponent={
        <EmptyList outcome={outcome} load={reload}>
          {ListEmptyComponent}
        </EmptyList>
      }
      ListFooterComponent={ids.length ? <View style={FOOTER} /> : null}
    />
  );
}

/** Space for the floating button. */
const FOOTER = { height: 72 };
const EMPTY = { flexGrow: 1, justifyContent: 'center' } as const;
