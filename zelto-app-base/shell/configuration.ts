import { build } from 'platform/device';

/** The ids differ between Android and iOS. Without an ad unit no ads are shown. */
export interface AdMobSettings {
  enable?: boolean;
  /** Shows every loaded full-screen ad without a pause in between. */
  testInterstitial?: boolean;
  iosAppId?: string;
  androidAppId?: string;
  iosBannerUnitId?: string;
  androidBannerUnitId?: string;
  iosInterstitialUnitId?: string;
  androidInterstitialUnitId?: string;
}

/** Settings of an app that is built on this base. */
export interface AppBaseConfigs {
  /** Whether updates are installed before the app starts. Otherwise they are used at the next start. */
  updateBeforeUse?: boolean;
  /** Keys for the service that delivers script updates. */
  codePush?: Partial<Record<'android' | 'androidStagging' | 'ios' | 'iosStagging', string>>;
  /** The calling code for phone numbers without one. */
  countryCode?: string;
  termUrl: string;
  learnMoreCommentRulesUrl: string;
  learnMoreCommentUrl: string;
  learnMoreMessageUrl: string;
  learnMorePrivateMessageUrl: string;
  learnMorePostFeedUrl: string;
  /** Hashtag for posts that are shared elsewhere. */
  appHashTag: string;
  /** Ids in the app stores, for the rating prompt. */
  appleAppId?: string;
  androidPackageName?: string;
  adMob?: AdMobSettings;
}

/** Used for embedded videos. */
export const GOOGLE_API_KEY = build.GOOGLE_API_KEY || null;

const pages = build.PAGES_URL ?? '';

/** Addresses of the pages that the service provides. */
export const SERVICE_PAGES = {
  termUrl: `${pages}/terms`,
  learnMoreCommentRulesUrl: `${pages}/comment-rules`,
  learnMoreCommentUrl: `${pages}/hidden-comments`,
  learnMoreMessageUrl: `${pages}/chat-messages`,
  learnMorePrivateMessageUrl: `${pages}/private-messages`,
  learnMorePostFeedUrl: `${pages}/post-rules`,
};

let current: AppBaseConfigs = {
  updateBeforeUse: false,
  codePush: {},
  countryCode: '+84',
  ...SERVICE_PAGES,
  appHashTag: '#Zelto',
  adMob: { enable: false, testInterstitial: false },
};

/** Replaces all settings. Missing fields become undefined. */
export function setAppBaseConfigs(configs?: AppBaseConfigs): void {
  current = configs ?? current;
}

/** The current settings. Always read them here, because they may change. */
export function getAppBaseConfigs(): AppBaseConfigs {
  return current;
}
