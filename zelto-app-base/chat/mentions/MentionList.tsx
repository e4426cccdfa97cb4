/*
 * Lists the user's mentions as swipeable rows and lets them open one shared reaction selector.
 * Conversations, threads and messages come from the store and are reduced to an ordered array of
 * ids; each row then reads its own data by id. A row's request for a reaction goes up through a
 * callback to the selector, which is rendered once beside the list.
 */
import { identity } from 'es-toolkit';
import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import {
  ReactionSelector,
  type ReactionSelectorHandle,
  type ReactionSelectorRequest,
} from 'common-components/reactions/ReactionSelector';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FULL_FLEX } from 'common-components/theme/styles';
import { List, SwipeRows } from 'platform/lists';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { RowWithActions } from 'zelto-app-base/chat/list/RowActions';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { MentionRow } from './MentionRow';
import { listMentions } from './model/order';

interface MentionListProps {
  showsVerticalScrollIndicator?: boolean;
  ListEmptyComponent?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * Kept outside the component so that rows get the same array on every render.
 */
const ACTIONS = ['delete'] as const;

/** The messages that mention the user, those with the latest replies first. */
export function MentionList({ showsVerticalScrollIndicator = false, ListEmptyComponent, style }: MentionListProps) {
  const conversations = useSelector(selectConversations);
  const threads = useSelector(selectMessageThreads);
  const messages = useSelector(selectMessages);
  // Threads and messages are dependencies because a new reply can change the order while the
  // conversations stay the same. Until the conversations exist, the list is empty.
  const ids = useMemo(
    () => (conversations ? listMentions(conversations, threads, messages) : []),
    [conversations, threads, messages],
  );
  const selector = useRef<ReactionSelectorHandle>(null);
  // Reads the ref when called, not when created, so it needs no dependencies and stays the same
  // function. A request made while the selector isn't mounted does nothing.
  const askForReaction = useCallback(
    (request: ReactionSelectorRequest) => selector.current?.show(request, request.reactions, request.id),
    [],
  );
  // The initializer runs only for the first render, so all rows share one `SwipeRows` for as long
  // as the list is mounted.
  const [rows] = useState(() => new SwipeRows());
  // Both dependencies are stable, so `renderRow` keeps its identity when the list renders again.
  const renderRow = useCallback(
    (id: string) => (
      <RowWithActions id={id} names={ACTIONS} rows={rows}>
        <MentionRow id={id} activeOpacity={0.6} style={styles.row} onRequestOpenReactionSelector={askForReaction} />
      </RowWithActions>
    ),
    [rows, askForReaction],
  );
  // With no ids, the content container grows to the full height so that the empty component can be
  // centred, and the footer is left out because it would push that component off centre.
  return (
    <View style={[FULL_FLEX, style]}>
      <List
        data={ids}
        keyOf={identity}
        renderItem={renderRow}
        showsVerticalScrollIndicator={showsVerticalScrollIndicator}
        style={styles.list}
        contentContainerStyle={ids.length === 0 && styles.empty}
        ListEmptyComponent={ListEmptyComponent}
        ListFooterComponent={ids.length ? <View style={styles.footer} /> : null}
      />
      <ReactionSelector ref={selector} />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { backgroundColor: APP_BACKGROUND },
  row: { marginVertical: MARGIN_V, marginHorizontal: MARGIN_H },
  // space for the floating button
  footer: { height: 72 },
  empty: { flexGrow: 1, justifyContent: 'center' },
});
