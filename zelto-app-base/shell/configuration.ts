import { build } from 'platform/device';

/** Each phone system has its own identifiers. A unit that is missing shows no ads. */
export interface AdMobSettings {
  enable?: boolean;
  /** Shows every interstitial that has loaded, without a pause between them. */
  testInterstitial?: boolean;
  iosAppId?: string;
  androidAppId?: string;
  iosBannerUnitId?: string;
  androidBannerUnitId?: string;
  iosInterstitialUnitId?: string;
  androidInterstitialUnitId?: string;
}

/** Everything that an app built on this base sets for itself. */
export interface AppBaseConfigs {
  /** Whether a start waits for new scripts and installs them at once; else they wait for the next start. */
  updateBeforeUse?: boolean;
  /** Deployment keys of the service that delivers new scripts. */
  codePush?: Partial<Record<'android' | 'androidStagging' | 'ios' | 'iosStagging', string>>;
  /** The calling code of phone numbers written without one. */
  countryCode?: string;
  termUrl: string;
  learnMoreCommentRulesUrl: string;
  learnMoreCommentUrl: string;
  learnMoreMessageUrl: string;
  learnMorePrivateMessageUrl: string;
  learnMorePostFeedUrl: string;
  /** Marks the posts that are shared elsewhere. */
  appHashTag: string;
  /** In the stores, where the rating prompt leads. */
  appleAppId?: string;
  androidPackageName?: string;
  adMob?: AdMobSettings;
}

/** For embedded videos. */
export const GOOGLE_API_KEY = build.GOOGLE_API_KEY || null;

const pages = build.PAGES_URL ?? '';

/** Where the service keeps the pages that the app shows. */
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

/** Replaces the record whole: what the new one lacks is absent from then on. */
export function setAppBaseConfigs(configs?: AppBaseConfigs): void {
  current = configs ?? current;
}

/** The record in force. Read it at each use. */
export function getAppBaseConfigs(): AppBaseConfigs {
  return current;
}
