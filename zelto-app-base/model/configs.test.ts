import { expect, test } from 'vitest';
import { configs, setConfigs } from './configs';

test('the media addresses follow their base, and one given after it stands', () => {
  setConfigs({ uploadUrl: 'https://early.vn', mediaBaseUrl: 'https://media.vn/', mediaCdnUrl: 'https://cdn.vn/' });
  expect(configs).toMatchObject({
    mediaBaseUrl: 'https://media.vn',
    uploadUrl: 'https://media.vn/media/chunkUpload',
    mediaCdnUrl: 'https://cdn.vn/',
  });
  setConfigs({ serviceUrl: 'https://service.vn//' });
  expect(configs.serviceUrl).toBe('https://service.vn/');
});
