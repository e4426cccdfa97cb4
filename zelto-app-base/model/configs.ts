import { build } from 'platform/device';

export interface ServiceConfig {
  serviceUrl: string;
  mediaBaseUrl: string;
  uploadUrl: string;
  /** The media code follows directly. */
  mediaCdnUrl: string;
  /** When set, the feeds keep the posts of these owners only. The values are labels. */
  feedWhiteList?: Record<string, string>;
  airQualityUrl: string;
  stickerUrl: string;
  gifUrl: string;
  /** Without one there are no GIFs to choose from. */
  gifKey: string;
}

/** The addresses in force, with their key. They may change while the app runs, so read them at each use. */
export const configs: ServiceConfig = {
  serviceUrl: '',
  mediaBaseUrl: '',
  uploadUrl: '',
  mediaCdnUrl: '',
  airQualityUrl: build.AIR_QUALITY_URL ?? '',
  stickerUrl: build.STICKERS_URL ?? '',
  gifUrl: build.GIFS_URL ?? '',
  gifKey: build.GIPHY_KEY ?? '',
};

const withoutSlash = (address: string) => address.replace(/\/$/, '');

/** Takes the keys in their order: an upload or delivery address after `mediaBaseUrl` stands, one before it is replaced. */
export function setConfigs(changes: Partial<ServiceConfig>): void {
  for (const [key, value] of Object.entries(changes)) {
    if (key === 'mediaBaseUrl') {
      const mediaBaseUrl = withoutSlash(value as string);
      Object.assign(configs, {
        mediaBaseUrl,
        uploadUrl: `${mediaBaseUrl}/media/chunkUpload`,
        mediaCdnUrl: `${mediaBaseUrl}/media/get/`,
      });
    } else {
      Object.assign(configs, { [key]: key === 'serviceUrl' ? withoutSlash(value as string) : value });
    }
  }
}

export function setFeedWhiteList(feedWhiteList?: ServiceConfig['feedWhiteList']): void {
  configs.feedWhiteList = feedWhiteList;
}

setConfigs({ serviceUrl: build.SERVICE_URL ?? '', mediaBaseUrl: build.MEDIA_URL ?? '' });
