export const EVENT_LOG_OPEN_BY_REMINDER = 'zelto_open_by_reminder';
export const EVENT_LOG_OPEN_BY_FEED = 'zelto_open_by_feed';
export const EVENT_LOG_OPEN_BY_CHAT = 'zelto_open_by_chat';
export const EVENT_LOG_OPEN_BY_HOT_NEWS = 'zelto_open_by_hot_news';
export const EVENT_LOG_OPEN_FROM_FB = 'zelto_open_from_facebook';
export const EVENT_LOG_SMS_AUTH_OK = 'zelto_phone_auth';
export const EVENT_LOG_NO_FIREBASE_USER = 'zelto_no_firebase_user';
/** Parameter `source`: path of the refused request, or "unknown". */
export const EVENT_LOG_INVALID_TOKEN = 'zelto_invalid_token';
export const EVENT_LOG_POST_FEED_OK = 'zelto_post_feed_ok';
export const EVENT_LOG_POST_FEED_FAIL = 'zelto_post_feed_fail';
/** Parameter `message`: the text shown to the user. */
export const EVENT_LOG_POST_FEED_UPLOAD_FAIL = 'zelto_post_feed_upload_fail';
export const EVENT_LOG_NEW_POST_FROM_SUGGESTION = 'zelto_new_post_from_suggestion';
/** Parameter `contentType`: "feed", "comment", "chat-message" or "user". */
export const EVENT_LOG_REPORT_BAD_CONTENT = 'zelto_report_bad_content';
export const EVENT_LOG_GOOD_RATING = 'good_rating';
/** Parameter `rating`: number of stars, 0 to 4. */
export const EVENT_LOG_BAD_RATING = 'bad_rating';
/** Parameter `purpose`: the topic of the page. */
export const EVENT_LOG_OPEN_LEARN_MORE = 'open_learn_more';
/** Parameter `source`, if the caller provides it. */
export const EVENT_LOG_OPEN_USER_PAGE = 'open_user_page';
export const EVENT_LOG_OPEN_CHAT = 'open_chat';
export const EVENT_LOG_OPEN_CHAT_FROM_ROOM = 'open_chat_room';
/** Parameter `following`: "true" or "false". */
export const EVENT_LOG_REQUEST_CHAT = 'request_chat';
export const EVENT_LOG_FOLLOW_AFTER_REQUEST_CHAT = 'follow_after_request_chat';
