import type { Gateway } from 'service/gateway';
import { type Service, startService } from 'service/service';
import { afterAll } from 'vitest';

const started: Service[] = [];

afterAll(async () => {
  await Promise.all(started.splice(0).map((service) => service.close()));
});

/** Starts a service with sample data on a free port. It is closed at the end of the test file. */
export async function newService(gateway?: Gateway): Promise<Service> {
  const service = await startService({ port: 0, gateway, forTests: true });
  started.push(service);
  return service;
}

/** The build settings for using this service. Pass them to a phone as the switch `build`. */
export const buildFor = ({ url }: Service) => ({
  SERVICE_URL: url,
  MEDIA_URL: url,
  AIR_QUALITY_URL: url,
  STICKERS_URL: url,
  GIFS_URL: url,
  PAGES_URL: `${url}/pages`,
  POST_URL: `${url}/vop/`,
  POLICE_IDS: '["hoa","quan"]',
});

/** Adds a comment of a user to a post. By default, it is one of Lan's. */
export async function commentAs({ url }: Service, userId: string, comment: object = {}): Promise<void> {
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': `${userId}.phone` };
  const body = JSON.stringify({ threadId: 'mua-an-gi', message: 'Bún riêu!', ...comment });
  const { ok } = await fetch(`${url}/home/comment/post`, { method: 'POST', headers, body });
  if (!ok) throw new Error(`The comment of ${userId} was refused`);
}
