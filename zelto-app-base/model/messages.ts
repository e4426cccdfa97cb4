// Constants for messages, shared by the service, its pushes and this app.

/** "user" messages are written by people; "system" messages report events, identified by their code. */
export const MESSAGE_TYPE_USER = 'user';
export const MESSAGE_TYPE_SYSTEM = 'system';

export type MessageType = typeof MESSAGE_TYPE_USER | typeof MESSAGE_TYPE_SYSTEM;

/** How a message is drawn: as received or as sent by the signed-in user. */
export const MESSAGE_TYPE_IN = 'incoming';
export const MESSAGE_TYPE_OUT = 'outgoing';

export const MESSAGE_STATUS_SENDING = 'sending';
export const MESSAGE_STATUS_SENT = 'sent';
export const MESSAGE_STATUS_DELIVERED = 'delivered';
export const MESSAGE_STATUS_SEEN = 'seen';
export const MESSAGE_STATUS_FAIL = 'fail';
export const MESSAGE_STATUS_REVOKE = 'deleted';

export type MessageStatus =
  | typeof MESSAGE_STATUS_SENDING
  | typeof MESSAGE_STATUS_SENT
  | typeof MESSAGE_STATUS_DELIVERED
  | typeof MESSAGE_STATUS_SEEN
  | typeof MESSAGE_STATUS_FAIL
  | typeof MESSAGE_STATUS_REVOKE;

export const MESSAGE_SYSTEM_ADD_MEMBER = 'member-added';
export const MESSAGE_SYSTEM_REMOVE_MEMBER = 'member-removed';
export const MESSAGE_SYSTEM_MEMBER_QUIT = 'member-quit';
export const MESSAGE_SYSTEM_PROMOTE_ADMIN = 'admin-promoted';
export const MESSAGE_SYSTEM_DEMOTE_ADMIN = 'admin-demoted';
export const MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR = 'conversation-avatar-changed';
export const MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND = 'conversation-background-changed';
export const MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE = 'conversation-title-changed';
export const MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE = 'topic-title-changed';
export const MESSAGE_SYSTEM_CHANGE_TOPIC_COLOR = 'topic-color-changed';
export const MESSAGE_SYSTEM_DELETED_CONVERSATION = 'conversation-deleted';
export const MESSAGE_SYSTEM_DELETED_TOPIC = 'topic-deleted';
export const MESSAGE_SYSTEM_CREATED_TOPIC = 'topic-created';
export const MESSAGE_SYSTEM_REQUEST_PERMISSIONS = 'request-permission';
export const MESSAGE_SYSTEM_PUBLISH_CHAT_CAM = 'stream-publish';
export const MESSAGE_SYSTEM_REQUEST_CHAT_CAM = 'chatcam-request';
export const MESSAGE_SYSTEM_REQUEST_PIN_ATTACHMENT = 'merge-livecam-request';

/** Action of the send button while the text field is empty: sends a reaction, or does nothing. */
export const CHAT_QUICK_LIKE_ACTION = 'like';
export const CHAT_QUICK_LOVE_ACTION = 'love';
export const CHAT_QUICK_SEND_ACTION = 'send';

export type ChatQuickAction = typeof CHAT_QUICK_LIKE_ACTION | typeof CHAT_QUICK_LOVE_ACTION | typeof CHAT_QUICK_SEND_ACTION;

/** Activities of a member that others in the conversation can see. */
export const START_TYPING_ACTION = 'typing';
export const START_UPLOADING_ACTION = 'uploading';
export const STOP_TYPING_ACTION = 'none';
