/**
 * All settings of a build with their defaults. To change one, set an environment variable of the same name, or add a
 * line to `.env.local`, when the app is built or started. The README explains each setting.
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
  /**
   * The video gateway for live streams for which the service names none, and the server that helps phones to connect to
   * it.
   */
  JANUS_SERVER: '',
  STUN_SERVER: '',
  YOUTUBE_CHANNEL_URL: 'https://www.youtube.com/',
  YOUTUBE_CHANNEL_DEEPLINK: 'youtube://',

  /** Accepted as every SMS code in the local sign-in. */
  SMS_CODE: '123456',

  /** The key of the GIF service. The local service accepts any key; without a key there are no GIFs. */
  GIPHY_KEY: 'local',

  /** For embedded videos. */
  GOOGLE_API_KEY: '',
  /** Id of a YouTube video about the app, which is shown after the last post. */
  TUTORIAL_VIDEO_ID: '',
  /** The app's ids in the stores, for asking for a rating. */
  APPLE_APP_ID: '',
  ANDROID_PACKAGE_NAME: '',
  /** The keys of the service for app updates, as JSON, with the names from `codePush` in the app's configuration. */
  UPDATE_KEYS: '{}',
  /** The ad units as JSON, with the names from `adMob` in the app's configuration. Without them there are no ads. */
  AD_UNITS: '{}',

  /** Lists of user ids as JSON. */
  POLICE_IDS: '[]',
  TEST_ACCOUNT_IDS: '[]',
  /** Labels by user id, as JSON. */
  TEST_WHITE_LIST_USER_IDS: '{}',
} as const satisfies Record<string, string>;

export type BuildSettings = Readonly<Partial<Record<keyof typeof BUILD_SETTINGS, string>>>;
