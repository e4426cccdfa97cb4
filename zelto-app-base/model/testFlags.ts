import { build } from 'platform/device';

// Switches for testing single rules. All are off in the product; turn one on only while working on its feature.

/** Treat this build as staging. */
export const __STAGING__: boolean = false;
/** The app is under review by an app store: show only posts by white-listed owners. */
export const __IN_APPLE_REVIEW__: boolean = false;
/** Run the set-up for new users after every sign-in. */
export const __NEW_USER__: boolean = false;
/** Show the air quality card without waiting. */
export const __SHOW_AIR_VISUAL__: boolean = false;
/** Show the card for new photos without waiting after the last post. */
export const __TEST_NEW_PHOTOS__: boolean = false;
export const __TEST_RATING_APP__: boolean = false;
/** Limit comments to 10 characters. */
export const __TEST_MAX_COMMENT_LENGTH__: boolean = false;

// While one of these is on, its slice is reset at every start.
export const __TEST_MEDIA__: boolean = false;
export const __TEST_LINK_INFO__: boolean = false;
export const __TEST_TUTORIAL__: boolean = false;
export const __CLIPBOARD_FILL_FEED_EDITOR__: boolean = false;

/** Signing in with one of these accounts turns on the staging tools. */
export const __TEST_ACCOUNT_IDS__: readonly string[] = JSON.parse(build.TEST_ACCOUNT_IDS || '[]');
/** Users with moderator options. */
export const __POLICE_IDS__: readonly string[] = JSON.parse(build.POLICE_IDS || '[]');
/** The owners whose posts are shown to reviewers of an app store, by id. The values are only labels. */
export const __TEST_WHITE_LIST_USER_IDS__: Readonly<Record<string, string>> = JSON.parse(build.TEST_WHITE_LIST_USER_IDS || '{}');

let logEnabled = false;

export function isLogEnable(): boolean {
  return logEnabled;
}

export function setLogEnable(enabled: boolean): void {
  logEnabled = enabled;
}
