/*
 * Joins the store, several hooks and a virtual list into the view of one thread. The loaded part
 * of the thread's index becomes rows with the oldest first, and each row is drawn as a full
 * message or, during fast scrolling, in a simplified form. Hooks look after loading pages,
 * reporting seen messages, scrolling and new arrivals, and this component passes results between
 * them. The exported component binds all of this to one thread by its key, so the inner one can
 * assume that its thread never changes.
 */
import { type ReactNode, type Ref, useCallback, useImperativeHandle, useMemo, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { useRowWidth } from 'common-components/chat/message/bubbleFrame';
import type { OffsetFrame } from 'common-components/chat/offsetFrame';
import { ReactionSelector, type ReactionSelectorHandle } from 'common-components/reactions/ReactionSelector';
import { useAppSelector } from 'common-components/registries';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { List, type ListProps, type ScrollEvent } from 'platform/lists';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { countLoadedRows, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CONVERSATION_TYPE_MENTION } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import { ListedMessage } from './ListedMessage';
import { NewestEnd, OldestEnd } from './MessageListEnds';
import { PassingItem, selectPassingItem } from './PassingItem';
import { selectReplyingRootId } from './replying';
import { createRows, keyOfRow, MARKER, type MessageListRow } from './rows';
import { useArrivals } from './useArrivals';
import { useListing } from './useListing';
import { useMessagePages } from './useMessagePages';
import { type MessageListHandle, useMessageScroll } from './useMessageScroll';
import { useRowSettings } from './useRowSettings';
import { useViews } from './useViews';

/**
 * Settings of the underlying list that are handed through. Three of them get a default when left
 * out: the scroll indicator, the keyboard behaviour and the scroll throttle.
 */
type ListSettings = Pick<
  ListProps<MessageListRow>,
  | 'bounces'
  | 'showsVerticalScrollIndicator'
  | 'keyboardDismissMode'
  | 'scrollEventThrottle'
  | 'contentContainerStyle'
  | 'onTouchStart'
>;

export interface MessageListProps extends ListSettings {
  /**
   * Together with topicId and repliedThreadId this determines the thread. A change of any of them
   * that leads to another thread starts the list afresh.
   */
  conversationId: string;
  topicId?: string | null;
  /** Shows only the replies to this message. */
  repliedThreadId?: string | null;
  /** Whether the screen is in front. Only then are messages reported as seen. */
  active?: boolean;
  /** Id of the screen, for its video players. */
  routeKey?: string;
  /**
   * When false, no newest message is passed on for reporting, while the rows themselves are still
   * tracked.
   */
  sendSeenEnable?: boolean;
  /** Whether to load new messages when mounted, unless another list of the thread has done it. */
  refreshMessageOnMount?: boolean;
  lastUpdateTimeHidden?: boolean;
  strangerWarningHidden?: boolean;
  topTipHidden?: boolean;
  messageTopicHidden?: boolean;
  topicPickerHidden?: boolean;
  mergeThreadButtonHidden?: boolean;
  replyButtonHidden?: boolean;
  bottomGapMinHeight?: number;
  /** Draws the content below the newest message. */
  ListHeaderComponent?(props: MessageListProps): ReactNode;
  /**
   * Called after new arrivals have been paused, not directly by the row.
   */
  onReplyMessage?(messageId: string, conversationId: string): void;
  onAdjustOffset?(frame: OffsetFrame): void;
  /** The offset is measured from the newest message. */
  onScroll?(event: ScrollEvent): void;
  /** Drawn on top of the list. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<MessageListHandle>;
}

/**
 * Marker rows have a known height of 4. Messages have no entry, because their height depends on
 * their content.
 */
const SIZES = { [MARKER]: 4 };
const kindOf = ({ type }: MessageListRow) => (type === MARKER ? MARKER : '');

function ThreadMessages(props: MessageListProps) {
  const { conversationId, topicId, repliedThreadId, topTipHidden, refreshMessageOnMount, ref } = props;
  const { active = true, sendSeenEnable = true } = props;
  // Undefined until the thread is in the store, so everything derived from it below has to cope
  // with that.
  const thread = useSelector((state: RootState) => selectMessageThreads(state).get(getThreadId(props)!));
  const isMention = useSelector(
    (state: RootState) => selectConversations(state)?.get(conversationId)?.conversationType === CONVERSATION_TYPE_MENTION,
  );
  const replyingRootId = useSelector((state: RootState) => selectReplyingRootId(state, getThreadId(props)));
  // Needs both the app in the foreground and this screen in front. It affects the rows as well as
  // the reporting of seen messages.
  const isFront = useAppSelector('selectCurrentAppState') === 'active' && active;

  const loadedCount = useSelector((state: RootState) => countLoadedRows(state, getThreadId(props)));
  const { messageIds, lastMessageId } = thread ?? {};
  // The index has the newest message first, so the slice keeps the newest rows that are loaded. It
  // creates a new array each time, and without the memo the rows would be rebuilt on each render.
  const index = useMemo(() => messageIds?.slice(0, loadedCount), [messageIds, loadedCount]);
  const rows = useMemo(
    () => createRows({ index, lastMessageId, active: isFront, replyingRootId }),
    [index, lastMessageId, isFront, replyingRootId],
  );

  const pages = useMessagePages(props);
  // A list asks for new messages at mount only if its caller wants that and the thread is out of
  // date, so a second list of the same thread does not repeat the request.
  useListing(props, (isStale) => {
    if (refreshMessageOnMount && isStale) pages.refresh();
  });
  // A mention conversation without any rows uses its own id, so it still has something to report
  // as seen.
  const newestId = index?.[0]?.id ?? (isMention ? conversationId : undefined);
  const views = useViews({ rows, isFront, newestId: sendSeenEnable ? newestId : undefined });

  // The list ref and the scroll handler are used here, and everything else the hook returns
  // becomes part of the handle given to the caller.
  const { list, onScroll, ...scrolling } = useMessageScroll(props.onScroll);
  // Has no dependency list, so the handle is renewed with each render and always holds the current
  // functions.
  useImperativeHandle(ref, () => ({ ...scrolling, refreshNewMessages: pages.refresh }));

  const pauseArrivals = useArrivals(getThreadId(props));
  const selector = useRef<ReactionSelectorHandle>(null);
  const { frame, width } = useRowWidth(undefined, 2 * MARGIN_H);
  // The rows get the caller's props with one handler replaced, so the pause below applies to every
  // reply that starts from a row.
  const hosted = {
    ...props,
    // The pause comes first, so that whatever the caller changes in response already falls within
    // it.
    onReplyMessage(messageId: string, id: string) {
      pauseArrivals();
      props.onReplyMessage?.(messageId, id);
    },
  };
  const rowSettings = useRowSettings(hosted, width, selector);
  // The row before is the older neighbour, which a message can be merged into. The first row has
  // none, and its merge button is therefore hidden.
  const itemOf = useCallback(
    ({ id, type }: MessageListRow, place: number) => {
      return { ...rowSettings, messageId: id, isThread: type === 'thread', olderId: rows[place - 1]?.id };
    },
    [rows, rowSettings],
  );
  // The newest message is one place before the end, as one more row follows it. With 5 rows,
  // numbered 0 to 4, it is row 3. With a single row the result is -1, which matches no place.
  const lastPlace = rows.length - 2;
  const renderItem = useCallback(
    (row: MessageListRow, place: number) =>
      row.type === MARKER ? null : <ListedMessage {...itemOf(row, place)} isLast={place === lastPlace} />,
    [itemOf, lastPlace],
  );
  // The simplified rows read the state once when they are drawn. Subscribing each of them would
  // cost time during fast scrolling, when they are soon replaced anyway.
  const { getState } = useStore<RootState>();
  const renderPassing = useCallback(
    (row: MessageListRow, place: number) => {
      // the last row may contain a reply field, which has no simplified version
      const shown = place < lastPlace ? selectPassingItem(getState(), itemOf(row, place)) : undefined;
      // A message without a simplified version is drawn in full even while scrolling fast.
      return shown ? <PassingItem {...shown} /> : renderItem(row, place);
    },
    [itemOf, lastPlace, renderItem, getState],
  );

  // The names follow the order of the rows: the start and header of the inner list are at the
  // oldest message, so reaching the start loads older pages, and its footer is at the newest. The
  // caller's ListHeaderComponent goes the other way, to the newest end, inside the props passed
  // there. Once there are no more pages the start handler is removed.
  return (
    <View ref={frame} style={[styles.frame, props.style]}>
      <List
        ref={list}
        inverted
        data={rows}
        keyOf={keyOfRow}
        typeOf={kindOf}
        sizes={SIZES}
        renderItem={renderItem}
        renderPassing={renderPassing}
        inView={[views]}
        onStartReached={pages.hasMore ? pages.load : undefined}
        bounces={props.bounces}
        showsVerticalScrollIndicator={props.showsVerticalScrollIndicator ?? false}
        keyboardDismissMode={props.keyboardDismissMode ?? (DeviceInfo.isIos ? 'interactive' : 'on-drag')}
        keyboardShouldPersistTaps="always"
        scrollEventThrottle={props.scrollEventThrottle ?? 32}
        onScroll={onScroll}
        onTouchStart={props.onTouchStart}
        contentContainerStyle={props.contentContainerStyle}
        ListHeaderComponent={
          <OldestEnd
            {...{ topTipHidden, pages, rowSettings }}
            mentionId={isMention ? (repliedThreadId ?? conversationId) : undefined}
            isTopic={Boolean(topicId)}
          />
        }
        ListFooterComponent={<NewestEnd list={props} lastId={rows.at(-2)?.id} />}
      />
      {props.children}
      <ReactionSelector ref={selector} />
    </View>
  );
}

/**
 * The messages of a conversation or topic, or the replies to a message. Opens at the newest one and follows new ones.
 */
export function MessageList(props: MessageListProps) {
  // The key mounts a new list for another thread. Without it the scroll position, the pages and
  // the registration of the previous thread would carry over.
  return <ThreadMessages key={getThreadId(props)} {...props} />;
}

/**
 * A basis and minimum height of 0 let the frame take the space that is left and shrink below the
 * height of its content, so that the list scrolls inside it and does not stretch the screen.
 */
const styles = StyleSheet.create({ frame: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0 } });
