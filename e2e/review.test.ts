// Proofs of the review; each test fails because of a fault.
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { startGateway } from 'service/gateway';
import type { Service } from 'service/service';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { agree, LAN, MINH, openApp, openTab, signIn } from './app';
import { newPhone } from './phone';
import { newService } from './service';

/**
 * Lives in the page, not in the test: `recordDevices` fills it, and `openLines` and `openDevices`
 * read it there through `evaluate`.
 */
declare global {
  var opened: { tracks: MediaStreamTrack[]; lines: RTCPeerConnection[] };
}

/**
 * Passes over buttons in inert parts of the page and over hidden ones, then takes the first that
 * is left.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).and(page.locator(':not([inert] *)')).filter({ visible: true }).first().tap();

/**
 * Must run before the scripts of the page, so that the app picks up the wrapped constructor and
 * `getUserMedia`. Nothing is ever removed from the lists, so readers have to filter by state.
 */
function recordDevices(): void {
  const { RTCPeerConnection: Line } = globalThis;
  globalThis.opened = { tracks: [], lines: [] };
  globalThis.RTCPeerConnection = class extends Line {
    constructor(options?: RTCConfiguration) {
      super(options);
      opened.lines.push(this);
    }
  };
  // Bound to its object, because browsers reject a call of `getUserMedia` that is detached from
  // it.
  const open = navigator.mediaDevices?.getUserMedia.bind(navigator.mediaDevices);
  // Browsers offer no `mediaDevices` in an insecure context; then only connections are recorded.
  if (!open) return;
  navigator.mediaDevices.getUserMedia = async (wanted) => {
    const media = await open(wanted);
    opened.tracks.push(...media.getTracks());
    return media;
  };
}

/** Lan broadcasts, Minh has opened his messages. */
async function begin(): Promise<{ service: Service; lan: Page; minh: Page }> {
  const service = await newService(await startGateway());
  async function openMessages(person: typeof LAN): Promise<Page> {
    const geolocation = { latitude: 10.77, longitude: 106.7 };
    const phone = await newPhone({ permissions: ['camera', 'microphone', 'geolocation'], geolocation });
    await phone.addInitScript(recordDevices);
    const page = await openApp(service, { phone });
    await agree(page);
    await signIn(page, person);
    await openTab(page, 'Tin nhắn');
    return page;
  }
  // Both have their messages open before the broadcast starts, so Minh is there when it begins.
  const [lan, minh] = await Promise.all([openMessages(LAN), openMessages(MINH)]);
  await press(lan, 'Chatcam');
  await press(lan, /^Livecam - /);
  await press(lan, 'Bắt đầu Livecam');
  await lan.getByRole('button', { name: 'Kết thúc' }).waitFor();
  return { service, lan, minh };
}

/**
 * Acts for Lan without using her page. The status is not checked: the result is the plain body, in
 * which a test can search for a user's id.
 */
async function callAsLan({ url }: Service, path: string, request: object): Promise<string> {
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'lan.phone' };
  return (await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(request) })).text();
}

const countVideos = (page: Page) => page.locator('video').filter({ visible: true }).count();
const openLines = (page: Page) => page.evaluate(() => opened.lines.filter((line) => line.connectionState === 'connected').length);
const openDevices = (page: Page) => page.evaluate(() => opened.tracks.filter((track) => track.readyState === 'live').length);

test('a livecam that was closed above the chat with its streamer is no longer watched', async () => {
  const { service, minh } = await begin();
  await minh.waitForTimeout(1500);
  await swipe(minh, { from: { x: 100, y: 60 }, by: { y: -58 }, time: 200 });
  await minh.waitForTimeout(1500);
  await minh
    .getByRole('button', { name: /Lan.*Đã gởi/ })
    .first()
    .tap();
  await press(minh, /Đang phát Livecam/);
  // Proves that the stream was really watched; without this, the zeros below would also be met by
  // a livecam that never opened.
  await expect.poll(() => openLines(minh)).toBe(1);
  await minh.waitForTimeout(1500);
  await press(minh, 'Đóng');
  // A fixed wait instead of polling, since a poll for zero could succeed for a moment and miss a
  // connection that comes back.
  await minh.waitForTimeout(6000);
  expect(await countVideos(minh)).toBe(0);
  // Asks the service as well, because it could still list Minh as a viewer when his page shows no
  // video.
  expect(await callAsLan(service, paths.getChatcamViewerList, { id: 'lan' })).not.toContain('minh');
  expect(await openLines(minh)).toBe(0);
});

test('a livecam that was opened and closed twice on a slow line is not watched', async () => {
  const { service, minh } = await begin();
  // An answer held back for 9 seconds outlasts both visits: the waits up to the second closing add
  // up to 1.5 + 2 + 1 = 4.5 seconds.
  service.fault({ path: paths.subcribeStream, delayMs: 9000 });
  await press(minh, /đang chat cam/);
  await minh.waitForTimeout(1500);
  await press(minh, 'Đóng');
  await minh.waitForTimeout(2000);
  await press(minh, /Nguyễn Thị Lan/);
  await minh.waitForTimeout(1000);
  await press(minh, 'Đóng');
  // Longer than the delay, so a late answer has arrived by now and would show up as a video or an
  // open line.
  await minh.waitForTimeout(12_000);
  expect(await countVideos(minh)).toBe(0);
  expect(await openLines(minh)).toBe(0);
});

test('a guest who waits for the streamer stays live when another guest is let in', async () => {
  const { service, minh } = await begin();
  // The reload also runs `recordDevices` anew, so `opened` starts with empty lists.
  await minh.reload();
  await press(minh, 'Đang phát Livecam');
  await press(minh, 'Livecam nhóm');
  await press(minh, /^Có$/);
  await minh.getByRole('alertdialog').getByRole('button', { name: 'Đóng' }).tap();
  await minh.waitForTimeout(3000);
  // Two live tracks while he waits are the starting point; the same count after the next step
  // shows that he is still live.
  expect(await openDevices(minh)).toBe(2);
  // Lets in `hoa` by a direct call, so no third phone is needed.
  await callAsLan(service, paths.pinConversationAttachment, { roomId: 'lan', id: 'hoa', type: 'chatcam', order: 1 });
  await minh.waitForTimeout(4000);
  expect(await openDevices(minh)).toBe(2);
});

test('a livecam in a small window stays when the user writes to the streamer', async () => {
  const { minh } = await begin();
  await press(minh, /đang chat cam/);
  await expect.poll(() => openLines(minh)).toBe(1);
  // A simulated tap on a push message leads to the comments of a post without touching the
  // livecam.
  await minh.evaluate(() => phoneTest!.push!.tap({ data: { action: 'hot-feed', threadId: 'mua-an-gi' } }));
  await minh.getByRole('heading', { name: 'Bình luận' }).waitFor();
  await minh.waitForTimeout(2500);
  // The video must already have survived this change of screen, before the chat with Lan is opened
  // and left again.
  expect(await countVideos(minh)).toBe(1);
  await minh.getByRole('button', { name: LAN.name }).filter({ visible: true }).last().tap();
  await minh.waitForTimeout(3000);
  await press(minh, 'Quay lại');
  await minh.waitForTimeout(3000);
  expect(await countVideos(minh)).toBe(1);
});
