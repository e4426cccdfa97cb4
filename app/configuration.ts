/*
 * Collects the settings that this app hands to the app base. Ad units from the build are spread
 * last, so they can override the defaults.
 */
import { build } from 'platform/device';
import { type AppBaseConfigs, SERVICE_PAGES } from 'zelto-app-base/shell/configuration';

export const configuration: AppBaseConfigs = {
  updateBeforeUse: true,
  codePush: JSON.parse(build.UPDATE_KEYS || '{}'),
  countryCode: '+84',
  ...SERVICE_PAGES,
  appHashTag: '#Vek',
  appleAppId: build.APPLE_APP_ID,
  androidPackageName: build.ANDROID_PACKAGE_NAME,
  adMob: { enable: true, testInterstitial: false, ...JSON.parse(build.AD_UNITS || '{}') },
};
