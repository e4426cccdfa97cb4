import { build } from 'platform/device';

/** The names of the app and its live video in this build, as used in the texts. */
export const { REACT_APP_NAME = '', CHATCAM_BRAND_NAME = '', LIVECAM_BRAND_NAME = '' } = build;
