// Types of content that can be reported.
export const REPORT_CONTENT_TYPE_FEED = 'feed';
export const REPORT_CONTENT_TYPE_COMMENT = 'comment';
export const REPORT_CONTENT_TYPE_CHAT_MESSAGE = 'chat-message';
export const REPORT_CONTENT_TYPE_USER = 'user';

/**
 * Built from the constants, so a changed value carries over by itself, but a new constant must be
 * added here by hand.
 */
export type ReportContentType =
  | typeof REPORT_CONTENT_TYPE_FEED
  | typeof REPORT_CONTENT_TYPE_COMMENT
  | typeof REPORT_CONTENT_TYPE_CHAT_MESSAGE
  | typeof REPORT_CONTENT_TYPE_USER;
