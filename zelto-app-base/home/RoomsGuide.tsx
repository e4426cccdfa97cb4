/*
 * Attaches a guide bubble to the tab of the room list and records in the store when the reader has
 * finished it. It has no condition of its own: visible is constant, so whoever renders it decides
 * when it shows.
 */
import { useDispatch } from 'react-redux';
import { ButtonGuide } from 'common-components/tutorials/ButtonGuide';
import { findTab } from 'platform/navigation';
import { ROOM_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import type { Dispatch } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { changeTutorialState, TUT_COUPLE_FRIEND_TAB_BUTTON_GUIDE } from 'zelto-app-base/tutorials/state';

/** Points readers who have seen a few posts to the chat rooms. */
export function RoomsGuide() {
  const dispatch = useDispatch<Dispatch>();
  const { title, message } = tutorials.coupleFriendTutorial.coupleFriendTabButton;
  // The tab is looked up by the index of its screen name, so a new tab order needs no change here.
  return (
    <ButtonGuide
      visible
      target={findTab(getTabIndex(ROOM_LIST_PAGE))}
      title={title}
      message={message}
      onFinish={() => dispatch(changeTutorialState(TUT_COUPLE_FRIEND_TAB_BUTTON_GUIDE, true))}
    />
  );
}
