/*
 * Builds the menus and the block alert for a person as thunks, each reading the store when it is
 * dispatched. The menu of a person's page leads on to the alert, to a report or, for moderators,
 * to a second menu with bans. The menu of a profile picture stands apart and leads to the stream,
 * the picture or the page. The three menus do nothing for the signed-in user's own id, whereas the
 * alert makes no such check itself.
 */
import { alert } from 'platform/dialogs';
import { type Option, showOptions } from 'zelto-app-base/alerts/options';
import { openChatcamBalloon, openLivecamPlayer } from 'zelto-app-base/live/openers';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { openMediaViewer } from 'zelto-app-base/media/openers';
import { USER_PAGE } from 'zelto-app-base/model/screenNames';
import {
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_SUBCRIBERS,
} from 'zelto-app-base/model/streams';
import { toInlineText } from 'zelto-app-base/model/text';
import { reportAccount } from 'zelto-app-base/moderation/operations';
import { isModerator } from 'zelto-app-base/moderation/selectors';
import { getCurrentScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { adminBlockChatFeature, banMemberFromRooms } from 'zelto-app-base/rooms/bans';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { openUserPage } from './openers';
import { blockUsers } from './operations';
import { selectContacts, selectProfilePicture } from './selectors';

type Opener = ThunkAction<void>;

/**
 * The name only serves as the menu's title, so a person whose record is not loaded still gets the
 * options. For a user who is no moderator, the last entry is `false`.
 */
export function showUserPageOptions(userId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    if (userId === selectUserId(state)) return;
    const name = selectContacts(state)?.get(userId)?.name;
    showOptions(
      [
        { label: commonLabels.block, onPress: () => dispatch(blockUserWithAlert(userId)) },
        {
          label: commonLabels.report,
          onPress: () => dispatch(reportAccount({ contactId: userId })),
          isDestructive: true,
        },
        isModerator(state) && {
          label: commonLabels.permissions,
          onPress: () => dispatch(showAdminOptionsForUser(userId)),
        },
      ],
      toInlineText(name),
    );
  };
}

/** Shows the permissions that moderators can remove from a person. */
export function showAdminOptionsForUser(userId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    // Checks the role again, since this is exported and can be dispatched without the menu above.
    // The state is read on the press, so a role lost while that menu was open also ends here.
    if (userId === selectUserId(state) || !isModerator(state)) return;
    showOptions([
      {
        label: commonLabels.banFromAllRooms,
        onPress: () => void dispatch(banMemberFromRooms({ memberId: userId })),
      },
      { label: commonLabels.banChatFeature, onPress: () => void dispatch(adminBlockChatFeature(userId)) },
    ]);
  };
}

/** Option to watch a person's public stream. */
function findStreamOption(state: RootState, userId: string, dispatch: Dispatch): Option | undefined {
  // A person without a stream yields the empty object. All four values are then undefined and no
  // option is returned.
  const { alive, streamMode, streamType, subscribeMode } = selectChatCamStreamMap(state).get(userId) ?? {};
  const isShown = alive && streamType === CHAT_CAM_TYPE_SUBCRIBERS && subscribeMode === CHAT_CAM_PRIVACY_PUBLIC;
  if (!isShown) return undefined;
  const isChatcam = streamMode === CHAT_CAM_STREAM_MODE_CHATCAM;
  return {
    label: streamMode === CHAT_CAM_STREAM_MODE_LIVECAM ? commonLabels.viewLivecam : commonLabels.viewChatcam,
    // `streamType` can only be CHAT_CAM_TYPE_SUBSCRIBERS here, as `isShown` requires it.
    onPress: () =>
      void dispatch(
        isChatcam
          ? openChatcamBalloon({ streamerId: userId, streamType, initialPosition: 'bottom' })
          : openLivecamPlayer({ streamerId: userId }),
      ),
    isDestructive: true,
  };
}

/** Shows the options for a pressed profile picture. Leaves out the person's page if it is already open. */
export function showAvatarOptions(userId: string): Opener {
  return (dispatch, getState) => {
    if (userId === selectUserId(getState())) return;
    const { componentName, id } = getCurrentScreenProps();
    // Needs both tests: the page of someone else has the same component name, and other screens,
    // such as a person's topics, also carry a person's id in `id`.
    const isOnPage = componentName === USER_PAGE && id === userId;
    // Selects the picture on the press rather than when the menu opens, so a picture that changed
    // in between is shown in its new form.
    const viewPicture = () => dispatch(openMediaViewer([selectProfilePicture(getState(), userId)], { initIndex: 0 }));
    showOptions([
      findStreamOption(getState(), userId, dispatch),
      { label: commonLabels.viewProfilePicture, onPress: viewPicture, isDestructive: true },
      !isOnPage && { label: commonLabels.viewProfile, onPress: () => dispatch(openUserPage({ id: userId })) },
    ]);
  };
}

/**
 * Nothing is sent until the user confirms. Closing the alert neither blocks the person nor runs
 * the callback.
 */
export function blockUserWithAlert(userId: string, callback?: () => void): Opener {
  return (dispatch) => {
    function block() {
      // Not awaited, so the callback runs as soon as the request has been started. It tells the
      // caller that the user confirmed, not that the block succeeded.
      void dispatch(blockUsers([userId]));
      callback?.();
    }
    alert({
      title: alertStrings.blockUserTitle,
      message: alertStrings.blockUserDescription,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.block, onPress: block },
      ],
    });
  };
}
