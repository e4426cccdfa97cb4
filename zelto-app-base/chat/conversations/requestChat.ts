/*
 * Decides whether the user may open a private chat with a person. requestChat looks the person up
 * among the contacts and either runs the registered "openChat" operation or dispatches
 * explainStrangers. Following from that alert doesn't open the chat afterwards; it has to be
 * requested again.
 */
import { runOperation } from 'common-components/registries';
import { alert, type AlertButton } from 'platform/dialogs';
import { logEvent } from 'platform/events';
import { EVENT_LOG_FOLLOW_AFTER_REQUEST_CHAT, EVENT_LOG_REQUEST_CHAT } from 'zelto-app-base/model/analytics';
import { __STRICT_CHAT_WITH_STRANGER__ } from 'zelto-app-base/model/appConstants';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { setFollow } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { openLearnMore } from 'zelto-app-base/shell/openers';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';

interface ChatRequest {
  /** The person to chat with. */
  id: string;
  /** The screen that opens the chat. */
  componentId?: string;
  /**
   * Passed on to openChat unchanged, and not used when the alert is shown.
   */
  source?: ChatMessageSource;
}

function explainStrangers(id: string, following: boolean): ThunkAction<void> {
  return (dispatch) => {
    // Logs the press itself, without waiting for the following to succeed.
    function follow() {
      void dispatch(setFollow(id, true));
      logEvent(EVENT_LOG_FOLLOW_AFTER_REQUEST_CHAT);
    }
    const close: AlertButton = { text: commonLabels.close, style: 'cancel' };
    const learnMore: AlertButton = {
      text: commonLabels.learnMore,
      onPress: () => dispatch(openLearnMore({ purpose: 'private-message' })),
    };
    alert({
      ...commonAlertStrings.chat,
      buttons: following ? [close, learnMore] : [{ text: commonLabels.follow, onPress: follow }, learnMore, close],
    });
    logEvent(EVENT_LOG_REQUEST_CHAT, { following: String(following) });
  };
}

/** Opens the private conversation with a person. If strangers may not chat, it explains that instead. */
export function requestChat({ id, componentId, source }: ChatRequest): ThunkAction<void> {
  return (dispatch, getState) => {
    // A person who isn't in the contacts gives undefined, and so counts as a stranger under the
    // strict rule.
    const contact = selectContacts(getState())?.get(id);
    // Either flag is enough. A contact with only "following" set still gets the alert, with close
    // and learn more as its buttons.
    if (__STRICT_CHAT_WITH_STRANGER__ && !contact?.isFriend && !contact?.connect) {
      dispatch(explainStrangers(id, Boolean(contact?.following)));
    } else {
      runOperation('openChat', { componentId, userIds: [id], source });
    }
  };
}
