import { FORM_TOP_NOTIFICATION, getForm } from 'zelto-app-base/forms/selectors';
import { changeValues, clearForm } from 'zelto-app-base/forms/state';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_CHAT,
  type NOTIFICATION_ACTION_HOT_FEED,
  type NOTIFICATION_ACTION_NOTIFY,
  type NOTIFICATION_TYPE_CHAT_CAM,
} from 'zelto-app-base/model/notifications';
import type { Attachment } from 'zelto-app-base/model/records';
import { canNotify } from 'zelto-app-base/shell/rootScreens';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { dismissNotification, showNotification } from './bannerHandle';

/** The fields of the push message that each kind of banner shows. */
export interface TopNotificationFields {
  /** Someone replied to the user or mentioned them. */
  [NOTIFICATION_ACTION_NOTIFY]: {
    /** Id of the item in the notification list. */
    id?: string;
    type?: string;
    ownerId?: string;
    ownerName?: string;
    ownerAvatarUrl?: string;
    /** The post, or the comment that was answered. */
    threadId?: string;
    /** The new comment in `threadId`. */
    contentId?: string;
  };
  [NOTIFICATION_ACTION_CHAT]: {
    /** Id of the message. */
    id?: string;
    ownerId?: string;
    ownerName?: string;
    text?: string;
    conversationId?: string;
    topicId?: string;
    attachments?: readonly Attachment[];
  };
  /** A post that the service recommends. */
  [NOTIFICATION_ACTION_HOT_FEED]: { threadId?: string; title?: string; body?: string };
  /** Someone went live. */
  [NOTIFICATION_TYPE_CHAT_CAM]: { streamerId?: string };
}

type Kind = keyof TopNotificationFields;

/** The form state that the banner displays. */
export type TopNotificationForm = { [Name in Kind]: { notificationType: Name } & TopNotificationFields[Name] }[Kind];

let topNotificationTimer: ReturnType<typeof setTimeout> | undefined;

export function dismissTopNotification(): ThunkAction<void> {
  return (dispatch) => {
    clearTimeout(topNotificationTimer);
    dismissNotification();
    dispatch(clearForm(FORM_TOP_NOTIFICATION));
  };
}

/** Called when the user opens a conversation or topic: closes the banner if it announces a message from there. */
export function dismissChatNotification(conversationId: string, topicId?: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const shown = getForm(FORM_TOP_NOTIFICATION, getState) as Partial<TopNotificationForm>;
    if (shown.notificationType !== NOTIFICATION_ACTION_CHAT || shown.conversationId !== conversationId) return;
    if (!topicId || shown.topicId === topicId) dispatch(dismissTopNotification());
  };
}

/**
 * Shows a notification above the current screen and replaces the previous one. It closes after the given number of
 * seconds, or stays until dismissed if none are given. Does nothing on screens that must not be disturbed.
 */
export function showTopNotification<Name extends Kind>(
  notificationType: Name,
  fields: TopNotificationFields[Name],
  seconds = 0,
): ThunkAction<void> {
  return (dispatch) => {
    if (!canNotify()) return;
    clearTimeout(topNotificationTimer);
    dispatch(clearForm(FORM_TOP_NOTIFICATION));
    dispatch(changeValues(FORM_TOP_NOTIFICATION, { notificationType, ...fields }));
    showNotification();
    if (seconds) topNotificationTimer = setTimeout(() => dispatch(dismissTopNotification()), seconds * TIME_SEC);
  };
}
