/*
 * Assembles the Messages page from banner, top row, lists and floating parts. The visit number
 * drives the loading: each new value other than zero refreshes the conversations, and the shared
 * outcome decides what the lists that depend on them show when empty. The tab index in the store
 * decides which list is in front. The accepted conversations stay mounted behind the other tabs,
 * which are mounted and dropped as the user moves between them.
 */
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { EmptyList, type Outcome } from 'common-components/indicators/EmptyList';
import { RowsOutline } from 'common-components/indicators/RowsOutline';
import { FriendsLivecamStrip } from 'common-components/live/FriendsLivecamStrip';
import { OnlineNotifier } from 'common-components/people/OnlineNotifier';
import { PermissionBanner } from 'common-components/permissions/PermissionBanner';
import { GrowingView } from 'common-components/posts/GrowingView';
import { WHITE_90 } from 'common-components/theme/colors';
import { FLOATING_BUTTON_GAP, FLOATING_BUTTON_SPACE, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FULL_FLEX } from 'common-components/theme/styles';
import { whenIdle } from 'platform/idle';
import { CoveredEnd } from 'platform/lists';
import { Navigation } from 'platform/navigation';
import { BlockedUserList } from 'zelto-app-base/chat/contacts/BlockedUserList';
import { ChatContactList } from 'zelto-app-base/chat/contacts/ChatContactList';
import { NewConversationButton } from 'zelto-app-base/chat/contacts/NewConversationButton';
import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { MentionList } from 'zelto-app-base/chat/mentions/MentionList';
import { CHAT_PAGE } from 'zelto-app-base/model/screenNames';
import { requestNotificationPermissionIfNeccessary } from 'zelto-app-base/permissions/operations';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { hints } from 'zelto-app-base/strings/app';
import { ConversationList } from './ConversationList';
import { NobodyBlocked, NoContacts, NoConversations, NoMentions } from './emptyLists';
import { MessagesTabBar } from './MessagesTabBar';
import { tabAt, type TabKey } from './model/tabs';
import { showNewMessages } from './operations';
import { RequestedMessagesPane } from './RequestedMessagesPane';
import { SelectionBar } from './SelectionBar';
import { isConversationListEditing, isIncognitoListEditing, selectConversationScreenIndex } from './selectors';

/** What the first tap on a conversation needs. */
const CHAT_PARTS = [CHAT_PAGE, 'ChatScreenTitle', 'ConversationOptionButton'];

/**
 * Refreshes the conversations at every visit. Returns a function that chooses what an empty list shows: `nothing` after
 * a successful load, otherwise a placeholder or an error.
 */
function useConversations(visit: number): (nothing: ReactNode) => ReactNode {
  const dispatch = useDispatch<Dispatch>();
  // Undefined until the first load has ended. It isn't reset when a later load starts, so an empty
  // list keeps its last look and doesn't fall back to the placeholder at each visit.
  const [outcome, setOutcome] = useState<Outcome>();
  // Memoized because the effect below depends on it. A new function at each render would run the
  // effect again, and as the outcome causes a render, one load could trigger the next.
  const load = useCallback(
    () => dispatch(getConversationList()).then((isLoaded) => setOutcome(isLoaded ? 'loaded' : 'failed')),
    [dispatch],
  );
  // A ref, since noting the time needs no render. If the page is visited right after mounting, the
  // value is still 0.
  const coveredSince = useRef(0);
  useEffect(() => {
    // Zero means that the page isn't in front. The time noted here is handed to showNewMessages at
    // the next visit: covered at 5000 and visited again at 9000, it gets 5000.
    if (!visit) {
      coveredSince.current = Date.now();
      return;
    }
    // The load isn't awaited, so the permission request and showNewMessages don't have to wait for
    // the server.
    void load();
    void dispatch(requestNotificationPermissionIfNeccessary());
    dispatch(showNewMessages(coveredSince.current));
    // Put off until the app is idle, so that preparing the chat page doesn't compete with showing
    // the list.
    whenIdle(() => Navigation.prepare(CHAT_PARTS), Infinity);
  }, [visit, load, dispatch]);

  // A function instead of an element, because one load serves several lists, each with its own
  // view for when there is nothing to show.
  return (nothing) => (
    <EmptyList outcome={outcome} load={load} loading={<RowsOutline />}>
      {nothing}
    </EmptyList>
  );
}

/** Shows the tabs, or the actions for selected conversations while the user selects some. */
function TopRow({ index }: { index: number }) {
  // Returns a string or undefined, so the row renders again only when the mode or the index
  // changes. If both flags were set, the accepted list would win.
  const type = useSelector((state: RootState) => {
    if (isConversationListEditing(state)) return 'accepted';
    return isIncognitoListEditing(state) ? 'ignored' : undefined;
  });
  // The tab bar is gone during a selection, so the user can't switch tabs with it while
  // conversations are chosen.
  if (type) return <SelectionBar type={type} />;
  return (
    <>
      <MessagesTabBar index={index} />
      <GrowingView>
        <FriendsLivecamStrip style={styles.livecams} />
      </GrowingView>
    </>
  );
}

interface OtherTabProps {
  tab: TabKey;
  isInFront: boolean;
  whenEmpty(nothing: ReactNode): ReactNode;
}

/** Mounted again each time the user opens the tab. */
function OtherTab({ tab, isInFront, whenEmpty }: OtherTabProps) {
  // Mentions and requests depend on the conversation load, so their empty views go through
  // whenEmpty. The lists of contacts and blocked users get their empty views directly, and are
  // told through active whether the page is in front.
  switch (tab) {
    case 'mentions':
      return <MentionList ListEmptyComponent={whenEmpty(<NoMentions />)} />;
    case 'requested-messages':
      return <RequestedMessagesPane ListEmptyComponent={whenEmpty(<NoConversations />)} />;
    case 'contacts':
      return <ChatContactList active={isInFront} ListEmptyComponent={<NoContacts />} />;
    case 'blocked':
      return <BlockedUserList active={isInFront} ListEmptyComponent={<NobodyBlocked />} />;
    // MessagesTabs renders this list itself and keeps it mounted. Returning it here too would show
    // it twice.
    case 'conversations':
      return null;
  }
}

/** The content of the Messages tab. */
export function MessagesTabs({ visit }: { visit: number }) {
  const index = useSelector(selectConversationScreenIndex);
  const whenEmpty = useConversations(visit);
  // Also serves as the React key of OtherTab, so that a change of tab discards the state of the
  // one before.
  const { key } = tabAt(index);
  // The notifier and the button are positioned absolutely and come last, because later siblings
  // are drawn over earlier ones.
  return (
    <>
      <PermissionBanner text={hints.turnOnNotificatonForChatMessage} />
      <TopRow index={index} />
      <CoveredEnd value={FLOATING_BUTTON_SPACE}>
        <View style={key === 'conversations' ? FULL_FLEX : styles.hidden}>
          <ConversationList type="accepted" ListEmptyComponent={whenEmpty(<NoConversations />)} />
        </View>
        <OtherTab key={key} tab={key} isInFront={visit > 0} whenEmpty={whenEmpty} />
      </CoveredEnd>
      <OnlineNotifier style={styles.ticker} />
      <NewConversationButton style={styles.newConversation} />
    </>
  );
}

const styles = StyleSheet.create({
  livecams: { marginVertical: MARGIN_V / 2 },
  // hidden instead of unmounted, so that the list keeps its scroll position
  hidden: { display: 'none' },
  newConversation: { position: 'absolute', right: MARGIN_H, bottom: FLOATING_BUTTON_GAP },
  ticker: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: WHITE_90 },
});
