import type { Endpoints } from './endpoint';

export const streamEndpoints: Endpoints = {
  // Nobody is live before there is a video gateway.
  getChatCamList: () => [],
  getChatcamInfo: () => null,
};
