/*
 * Shows one person's page as a single list of posts, with the profile and tabs as its header. The
 * tab is state of the list component and picks the sort, so both tabs share one list and one
 * header. The screen class handles what lies outside the list: the top bar buttons, the shake
 * gesture and the refresh of the user's own account. Whether the page is the user's own is decided
 * by comparing `id` with the `accountId` passed in.
 */
import { useEffect, useState } from 'react';
import { useDispatch } from 'react-redux';
import type { Options } from 'platform/navigation';
import { onShake } from 'platform/shake';
import type { Subscription } from 'platform/subscription';
import { getTopicList, loadPosts } from 'zelto-app-base/feed/operations';
import { FEED_CARD_STYLE, VerticalList } from 'zelto-app-base/feed/VerticalList';
import { SUB_CATEGORY_LATEST, SUB_CATEGORY_MENTION } from 'zelto-app-base/model/categories';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { zeltoIconMap } from 'zelto-app-base/navigation/iconMap';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { getCurrentComponentId } from 'zelto-app-base/navigation/routeTracker';
import { openProfileScreen } from 'zelto-app-base/people/openers';
import { showUserPageOptions } from 'zelto-app-base/people/options';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { store } from 'zelto-app-base/store/store';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import { UnlessBlocked } from './UnlessBlocked';
import { UserPageHead, type UserPageTab } from './UserPageHead';

export interface UserPageProps {
  id: string;
  /** The signed-in user when the page was opened. */
  accountId?: string | null;
}

/**
 * The tabs differ only in the sort that the list requests for the same page id.
 */
const SORTS = { feeds: SUB_CATEGORY_LATEST, tags: SUB_CATEGORY_MENTION } as const;

interface UserPostsProps {
  id: string;
  componentId: string;
  active: boolean;
}

function UserPosts({ id, componentId, active }: UserPostsProps) {
  const dispatch = useDispatch<Dispatch>();
  const [visibleTab, setVisibleTab] = useState<UserPageTab>('feeds');
  // The topics are not listed here, but UserPageHead takes their number from the store for its
  // badge.
  useEffect(() => void dispatch(getTopicList({ userId: id, refresh: true })), [dispatch, id]);

  function changeTab(tab: UserPageTab) {
    // `visibleTab` keeps its value from before the press until the next render. Going from 'feeds'
    // to 'tags' therefore compares 'tags' with 'feeds' below and loads nothing, while a second
    // press on 'tags' finds them equal and reloads.
    setVisibleTab(tab);
    // a newly shown list loads by itself
    if (tab === 'tags' && tab === visibleTab) {
      void dispatch(loadPosts({ pageId: id, sort: SORTS.tags, refreshed: true }));
    }
  }
  return (
    <VerticalList
      pageId={id}
      sort={SORTS[visibleTab]}
      active={active}
      routeKey={componentId}
      componentId={componentId}
      feedStyle={FEED_CARD_STYLE}
      ListHeaderComponent={<UserPageHead {...{ id, componentId, visibleTab }} onChangeTab={changeTab} />}
    />
  );
}

/**
 * These ids tie the buttons declared in `options` to the branches of `navigationButtonPressed`.
 */
const EDIT_BUTTON_ID = 'UserPage.EditProfileButton';
const MORE_BUTTON_ID = 'UserPage.MoreButton';

/** A person's profile, their posts and the posts that mention them. */
export class UserPage extends BaseScreen<UserPageProps> {
  /**
   * Without an `accountId` the comparison fails, so the page gets the options button rather than
   * the edit button.
   */
  static options = ({ id, accountId }: UserPageProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'UserPageTitle', alignment: 'center', passProps: { id } } },
      rightButtons: [
        id === accountId
          ? { id: EDIT_BUTTON_ID, icon: zeltoIconMap['user-edit'], accessibilityLabel: commonLabels.editProfile }
          : { id: MORE_BUTTON_ID, icon: zeltoIconMap['more-horizontal'], accessibilityLabel: spokenLabels.options },
      ],
    },
  });

  private shakes?: Subscription;

  /**
   * An arrow function in a field, so `this` stays bound. The id is read at the time of the call.
   */
  private readonly showOptions = () => store.dispatch(showUserPageOptions(this.props.id));

  override onResume(): void {
    const { id, accountId, componentId } = this.props;
    if (id === accountId) {
      // the user may have published or deleted a post meanwhile
      void store.dispatch(getAccountInfo());
      return;
    }
    // A resume may follow another without a pause. Two subscriptions would open the menu twice for
    // one shake.
    this.shakes?.remove();
    this.shakes = onShake(() => {
      // The subscription is not tied to a screen, so compare ids in case another one is in front.
      if (getCurrentComponentId() === componentId) this.showOptions();
    });
  }

  override onPause(): void {
    this.shakes?.remove();
  }

  /**
   * Covers a screen that is destroyed without having been paused.
   */
  override onDestroy(): void {
    this.shakes?.remove();
  }

  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === MORE_BUTTON_ID) this.showOptions();
    else if (buttonId === EDIT_BUTTON_ID) store.dispatch(openProfileScreen());
  }

  /**
   * UserPosts is mounted only while UnlessBlocked shows its children. Unblocking the person thus
   * mounts it afresh, on the 'feeds' tab and with a new load of the topics.
   */
  override render() {
    const { id, componentId } = this.props;
    return (
      <UnlessBlocked id={id}>
        <UserPosts id={id} componentId={componentId} active={this.isAppeared()} />
      </UnlessBlocked>
    );
  }
}
