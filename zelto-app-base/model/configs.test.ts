/*
 * Checks that setConfigs applies its changes in the order of their keys and trims base addresses.
 */
import { expect, test } from 'vitest';
import { configs, setConfigs } from './configs';

test('the media addresses follow the base address, unless they are set after it', () => {
  // uploadUrl precedes mediaBaseUrl and is overwritten, while mediaCdnUrl follows it and stays.
  setConfigs({ uploadUrl: 'https://early.vn', mediaBaseUrl: 'https://media.vn/', mediaCdnUrl: 'https://cdn.vn/' });
  expect(configs).toMatchObject({
    mediaBaseUrl: 'https://media.vn',
    uploadUrl: 'https://media.vn/media/chunkUpload',
    mediaCdnUrl: 'https://cdn.vn/',
  });
  // Only one trailing slash is removed.
  setConfigs({ serviceUrl: 'https://service.vn//' });
  expect(configs.serviceUrl).toBe('https://service.vn/');
});
