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

/** What a banner tells, by its kind: the fields of the push message that it shows. */
export interface TopNotificationFields {
  /** Somebody answered or mentioned the user. */
  [NOTIFICATION_ACTION_NOTIFY]: {
    /** Of the item in the notification list. */
    id?: string;
    type?: string;
    ownerId?: string;
    ownerName?: string;
    ownerAvatarUrl?: string;
    /** The post, or the comment that was answered. */
    threadId?: string;
    /** The new comment in there. */
    contentId?: string;
  };
  [NOTIFICATION_ACTION_CHAT]: {
    /** Of the message. */
    id?: string;
    ownerId?: string;
    text?: string;
    conversationId?: string;
    topicId?: string;
    attachments?: readonly Attachment[];
  };
  /** A post that the service recommends. */
  [NOTIFICATION_ACTION_HOT_FEED]: { threadId?: string; title?: string; body?: string };
  /** Somebody has gone live. */
  [NOTIFICATION_TYPE_CHAT_CAM]: { streamerId?: string };
}

type Kind = keyof TopNotificationFields;

/** The form that the banner shows. */
export type TopNotificationForm = { [Name in Kind]: { notificationType: Name } & TopNotificationFields[Name] }[Kind];

let topNotificationTimer: ReturnType<typeof setTimeout> | undefined;

/** Slides the banner out. */
export function dismissTopNotification(): ThunkAction<void> {
  clearTimeout(topNotificationTimer);
  dismissNotification();
  return (dispatch) => void dispatch(clearForm(FORM_TOP_NOTIFICATION));
}

/** The user has come to a conversation, or to one of its topics, and sees there what the banner tells of it. */
export function dismissChatNotification(conversationId: string, topicId?: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const told = getForm(FORM_TOP_NOTIFICATION, getState) as Partial<TopNotificationForm>;
    if (told.notificationType !== NOTIFICATION_ACTION_CHAT || told.conversationId !== conversationId) return;
    if (!topicId || told.topicId === topicId) dispatch(dismissTopNotification());
  };
}

/**
 * Tells the user of something above the screen that they are on, in place of what the banner told before. It goes after so
 * many seconds; without them it stays until it is dismissed. Some screens are not to be disturbed: it doesn't show there.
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
