/**
 * Every setting of a build with its default. An environment variable of the same name, or a line in `.env.local`,
 * replaces the default when the app is built or started; the README says what each one is for.
 */
export const BUILD_SETTINGS = {
  REACT_APP_NAME: 'Vek',
  CHATCAM_BRAND_NAME: 'Chatcam',
  LIVECAM_BRAND_NAME: 'Livecam',
  PRIMARY_LANGUAGE_CODE: 'vi',
  OTHER_LANGUAGE_CODES: 'en',

  APP_PRIMARY_COLOR: '#007E6D',
  APP_PRIMARY_LIGHT_COLOR: '#D5F3EE',
  APP_PRIMARY_DARK_COLOR: '#00665A',
  APP_PRIMARY_SUPER_DARK_COLOR: '#004A40',
  APP_ACCENT_COLOR: '#C84B18',
  APP_ACCENT_LIGHT_COLOR: '#FFE7DC',
  APP_ACCENT_DARK_COLOR: '#A83C0E',
  APP_LOGO_ICON_NAME: 'vek-logo',
  APP_LOGO_OUTLINE_ICON_NAME: 'vek-logo-outline',
  APP_LOGO_TEXT_ICON_NAME: 'vek-text',

  SERVICE_URL: 'http://localhost:4200',
  MEDIA_URL: 'http://localhost:4200',
  AIR_QUALITY_URL: 'http://localhost:4200',
  STICKERS_URL: 'http://localhost:4200',
  GIFS_URL: 'http://localhost:4200',
  PAGES_URL: 'http://localhost:4200/pages',
  POST_URL: 'http://localhost:4200/vop/',
  /** The video gateway for live streams that the service names none for, and the server that finds ways to it. */
  JANUS_SERVER: '',
  STUN_SERVER: '',
  YOUTUBE_CHANNEL_URL: 'https://www.youtube.com/',
  YOUTUBE_CHANNEL_DEEPLINK: 'youtube://',

  /** The code that stands for every SMS code of the local phone sign-in. */
  SMS_CODE: '123456',

  /** Issued by the GIF service. The local one takes any; without one there are no GIFs to choose from. */
  GIPHY_KEY: 'local',

  /** For embedded videos. */
  GOOGLE_API_KEY: '',
  /** On YouTube: shows what one can do with the app, where there are no more posts. */
  TUTORIAL_VIDEO_ID: '',
  /** Identifiers of the app in the stores, where it asks for a rating. */
  APPLE_APP_ID: '',
  ANDROID_PACKAGE_NAME: '',
  /** As JSON: the keys of the service that delivers new scripts, named as in `codePush` of the app's configuration. */
  UPDATE_KEYS: '{}',
  /** As JSON: the ad units, named as in `adMob` of the app's configuration. Without them there are no ads. */
  AD_UNITS: '{}',

  /** Lists of user ids as JSON. */
  POLICE_IDS: '[]',
  TEST_ACCOUNT_IDS: '[]',
  /** Labels by user id, as JSON. */
  TEST_WHITE_LIST_USER_IDS: '{}',
} as const satisfies Record<string, string>;

export type BuildSettings = Readonly<Partial<Record<keyof typeof BUILD_SETTINGS, string>>>;
