import { build } from 'platform/device';

export interface ServiceConfig {
  serviceUrl: string;
  mediaBaseUrl: string;
  uploadUrl: string;
  /** Followed directly by the media code. */
  mediaCdnUrl: string;
  /** If set, the feeds show only posts by these owners. The values are only labels. */
  feedWhiteList?: Record<string, string>;
  airQualityUrl: string;
  stickerUrl: string;
  gifUrl: string;
  /** Without a key there are no GIFs. */
  gifKey: string;
}

/** The current service addresses and the GIF key. They may change while the app runs, so always read them here. */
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

/** Applies the changes in order. `mediaBaseUrl` also sets the upload and delivery addresses, so set these after it. */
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
