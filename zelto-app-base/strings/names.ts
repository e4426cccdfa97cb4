import { build } from 'platform/device';

/** The names that a build gives the app and its live video, as the texts carry them. */
export const { REACT_APP_NAME = '', CHATCAM_BRAND_NAME = '', LIVECAM_BRAND_NAME = '' } = build;
