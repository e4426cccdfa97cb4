import { build } from 'platform/device';

// Switches for trying one rule. All are off in the product; turn one on here while working on what it changes.

/** This build counts as staging. */
export const __STAGING__: boolean = false;
/** Under review by a store: the feeds show the white-listed owners only. */
export const __IN_APPLE_REVIEW__: boolean = false;
/** Every phone login runs the set-up of a new user. */
export const __NEW_USER__: boolean = false;
/** The home deck offers air quality without waiting. */
export const __SHOW_AIR_VISUAL__: boolean = false;
/** The card of new photos does not wait after the last post. */
export const __TEST_NEW_PHOTOS__: boolean = false;
export const __TEST_RATING_APP__: boolean = false;
/** Comments end after 10 characters. */
export const __TEST_MAX_COMMENT_LENGTH__: boolean = false;

// While one of these is on, its slice starts anew at every launch.
export const __TEST_MEDIA__: boolean = false;
export const __TEST_LINK_INFO__: boolean = false;
export const __TEST_TUTORIAL__: boolean = false;
export const __CLIPBOARD_FILL_FEED_EDITOR__: boolean = false;

/** Signing in with one of these accounts turns staging on. */
export const __TEST_ACCOUNT_IDS__: readonly string[] = JSON.parse(build.TEST_ACCOUNT_IDS || '[]');
/** Who gets the moderator options. */
export const __POLICE_IDS__: readonly string[] = JSON.parse(build.POLICE_IDS || '[]');
/** The owners that a store's reviewers see, by id; the values are labels. */
export const __TEST_WHITE_LIST_USER_IDS__: Readonly<Record<string, string>> = JSON.parse(
  build.TEST_WHITE_LIST_USER_IDS || '{}',
);

let logEnabled = false;

export function isLogEnable(): boolean {
  return logEnabled;
}

export function setLogEnable(enabled: boolean): void {
  logEnabled = enabled;
}
