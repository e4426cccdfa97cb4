import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { startGateway } from 'service/gateway';
import type { Service } from 'service/service';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { agree, inFront, LAN, MINH, openApp, openTab, signIn } from './app';
import { newPhone } from './phone';
import { newService } from './service';

/** Ignores screens below the front one, which have buttons with the same names. */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).and(page.locator(':not([inert] *)')).filter({ visible: true }).first().tap();

/**
 * Checks picture and sound of the stream in full screen, or of the small window with this share of the width. Takes as
 * long as the interval between two tones of the simulated microphone.
 */
const describePlayback = (page: Page, share = 1) =>
  page.evaluate(async (wanted) => {
    const isMeant = ({ clientWidth }: HTMLElement) => Math.abs(clientWidth - wanted * innerWidth) < 1;
    const video = Array.from(document.querySelectorAll('video')).find(isMeant);
    if (!(video?.srcObject instanceof MediaStream) || !video.srcObject.getAudioTracks().length) return 'nothing';
    const sound = new AudioContext();
    const analyser = sound.createAnalyser();
    sound.createMediaStreamSource(video.srcObject).connect(analyser);
    const canvas = new OffscreenCanvas(32, 32).getContext('2d', { willReadFrequently: true })!;
    const samples = new Float32Array(analyser.fftSize);
    const pictures = new Set<string>();
    let loudest = 0;
    for (const end = performance.now() + 1500; performance.now() < end;) {
      await new Promise((resolve) => setTimeout(resolve, 20));
      canvas.drawImage(video, 0, 0, 32, 32);
      pictures.add(canvas.getImageData(0, 0, 32, 32).data.join());
      analyser.getFloatTimeDomainData(samples);
      loudest = Math.max(loudest, ...samples);
    }
    await sound.close();
    return `${pictures.size > 3 ? 'moving' : 'still'}, ${loudest > 0.01 && !video.muted ? 'loud' : 'silent'}`;
  }, share);

/** How many frames of a stream the phone has shown. */
const countPictures = (page: Page) =>
  page.evaluate(() => document.querySelector('video')?.getVideoPlaybackQuality().totalVideoFrames ?? 0);

/** How many live streams are visible and moving. */
const countCameras = (page: Page) =>
  page.evaluate(async () => {
    const videos = Array.from(document.querySelectorAll('video')).filter((video) => video.checkVisibility());
    const count = () => videos.map((video) => video.getVideoPlaybackQuality().totalVideoFrames);
    const before = count();
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return count().filter((pictures, index) => pictures > before[index]!).length;
  });

declare global {
  /** Everything that live video has opened on a phone. */
  var opened: { devices: MediaStreamTrack[]; connections: RTCPeerConnection[] };
}

function recordOpened(): void {
  const { mediaDevices } = navigator;
  const getUserMedia = mediaDevices?.getUserMedia.bind(mediaDevices);
  globalThis.opened = { devices: [], connections: [] };
  globalThis.RTCPeerConnection = class extends RTCPeerConnection {
    constructor(options?: RTCConfiguration) {
      super(options);
      opened.connections.push(this);
    }
  };
  if (!getUserMedia) return;
  mediaDevices.getUserMedia = async (wanted) => {
    const media = await getUserMedia(wanted);
    opened.devices.push(...media.getTracks());
    return media;
  };
}

/** How many cameras, microphones and connections are open. */
const countOpened = (page: Page) =>
  page.evaluate(() => ({
    devices: opened.devices.filter(({ readyState }) => readyState === 'live').length,
    connections: opened.connections.filter(({ connectionState }) => connectionState !== 'closed').length,
  }));

const NOTHING = { devices: 0, connections: 0 };

async function callAs(userId: string, { url }: Service, path: string, request: object): Promise<string> {
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': `${userId}.phone` };
  return (await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(request) })).text();
}

/** Two phones on which Lan and Minh have opened their messages. */
async function openPhones() {
  const service = await newService(await startGateway());
  const place = { latitude: 10.77, longitude: 106.7 };
  async function openMessages(person: typeof LAN): Promise<Page> {
    const phone = await newPhone({ permissions: ['camera', 'microphone', 'geolocation'], geolocation: place });
    await phone.addInitScript(recordOpened);
    const page = await openApp(service, { phone });
    await agree(page);
    await signIn(page, person);
    await openTab(page, 'Tin nhắn');
    return page;
  }
  const [lan, minh] = await Promise.all([openMessages(LAN), openMessages(MINH)]);
  return { service, lan, minh };
}

async function startLivecam(page: Page): Promise<void> {
  await press(page, 'Chatcam');
  await press(page, /^Livecam - /);
  await press(page, 'Bắt đầu Livecam');
  await page.getByRole('button', { name: 'Kết thúc' }).waitFor();
}

// These tests fail if no video gateway can run, and report what is missing, since no other tests check live video.

test('Lan starts a live stream, and Minh sees and hears it until she ends it', async () => {
  const { lan, minh } = await openPhones();
  await startLivecam(lan);
  await press(minh, /đang chat cam/);
  await expect.poll(() => describePlayback(minh)).toBe('moving, loud');

  await press(lan, 'Kết thúc');
  await press(lan, /^Có$/);
  await expect.poll(() => describePlayback(minh)).toBe('nothing');
  for (const page of [lan, minh]) await expect.poll(() => countOpened(page)).toEqual(NOTHING);
});

test('a live stream moves to a small window when the user opens a notification, also while they write to the streamer', async () => {
  const { lan, minh } = await openPhones();
  await startLivecam(lan);
  await press(minh, /đang chat cam/);
  await expect.poll(() => describePlayback(minh)).toBe('moving, loud');
  await minh.evaluate(() => phoneTest!.push!.tap({ data: { action: 'hot-feed', threadId: 'mua-an-gi' } }));
  await minh.getByRole('heading', { name: 'Bình luận' }).waitFor();
  await expect.poll(() => countCameras(minh)).toBe(1);
  await minh.getByRole('button', { name: LAN.name }).and(inFront(minh)).last().tap();
  await minh.getByRole('heading', { name: LAN.name }).waitFor();
  await press(minh, 'Quay lại');
  await minh.getByRole('heading', { name: 'Tin nhắn' }).waitFor();
  await expect.poll(() => countCameras(minh)).toBe(1);
});

test('a live stream is no longer watched after closing it above the chat with the streamer, or twice while the service is slow', async () => {
  const { service, lan, minh } = await openPhones();
  await startLivecam(lan);
  const watch = () => press(minh, /Đang phát Livecam/);
  const listViewers = () => callAs('lan', service, paths.getChatcamViewerList, { id: 'lan' });
  // the notification would cover the button
  await swipe(minh, { from: { x: 100, y: 60 }, by: { y: -58 }, time: 200 });
  await minh
    .getByRole('button', { name: /Lan.*Đã gởi/ })
    .first()
    .tap();
  await watch();
  await expect.poll(() => describePlayback(minh)).toBe('moving, loud');
  await press(minh, 'Đóng');
  await expect.poll(() => countOpened(minh)).toEqual(NOTHING);
  await expect.poll(listViewers).not.toContain('minh');

  const asked = service.record(paths.subcribeStream);
  const left = service.record(paths.unsubcribeStream);
  let answer = () => {};
  service.fault({ path: paths.subcribeStream, lateUntil: new Promise((resolve) => (answer = resolve)) });
  for (let times = 0; times < 2; times += 1) {
    await watch();
    await expect.poll(() => asked.length).toBe(1);
    await press(minh, 'Đóng');
    // more than the time in which a second touch is ignored
    await minh.waitForTimeout(2500);
  }
  answer();
  await expect.poll(() => left.length).toBe(1);
  expect([asked.length, await countOpened(minh), await listViewers()]).toEqual([1, NOTHING, expect.not.stringContaining('minh')]);
});

test('Minh continues to watch a live stream in a small window, and can open it again with Lan’s new passcode', async () => {
  const { lan, minh } = await openPhones();
  await startLivecam(lan);
  await press(minh, /đang chat cam/);
  await expect.poll(() => describePlayback(minh)).toBe('moving, loud');
  await press(minh, 'Thu nhỏ');
  await expect.poll(() => describePlayback(minh, 1 / 3)).toBe('moving, loud');

  await press(lan, 'Những ai có thể xem');
  await lan.getByRole('checkbox', { name: 'Có mật khẩu' }).tap();
  const enterPasscode = async (page: Page) => {
    const question = page.getByRole('dialog', { name: 'Đặt mật khẩu' });
    await question.getByRole('textbox').fill('2468');
    await question.getByRole('button', { name: 'Cập nhật' }).tap();
  };
  await enterPasscode(lan);
  await minh.getByText('Nhập mật khẩu').waitFor();
  await minh.getByRole('button', { name: LAN.name }).last().tap();
  await enterPasscode(minh);
  await expect.poll(() => describePlayback(minh)).toBe('moving, loud');
});

test('Minh asks for access to Lan’s video in a group chat, and can watch after she agrees', async () => {
  const { lan, minh } = await openPhones();
  // a group without Minh
  await press(lan, /Lớp gốm thứ bảy/);
  await lan.getByRole('button', { name: 'Sửa' }).waitFor({ state: 'hidden' });
  await press(lan, 'Chatcam');
  await press(lan, /^Chatcam - /);
  await expect.poll(() => countPictures(lan)).toBeGreaterThan(0);

  await minh.getByRole('tab', { name: 'Danh bạ' }).tap();
  await press(minh, 'Xem Chatcam');
  await press(minh, 'Gởi yêu cầu');
  // presses the button on the video, since the one in the top bar ignores a second press for a moment
  await press(lan, /^Yêu cầu: 1/);
  await press(lan, /chấp nhận/i);
  await expect.poll(() => countPictures(minh)).toBeGreaterThan(5);
});

/** The text field of the chat beside a live stream, once that page has been turned. */
const chatField = (page: Page) => page.getByRole('textbox', { name: 'Tin nhắn' }).and(page.locator(':not([inert] *)'));

/** Returns from the chat to the buttons of the stream. On a busy phone, the first swipe may have no effect. */
async function leaveChat(page: Page): Promise<void> {
  do {
    await swipe(page, { from: { x: 40, y: 250 }, by: { x: 320 }, time: 300 });
    await page.waitForTimeout(500);
  } while (await chatField(page).count());
}

test('Minh opens Lan’s live stream from his feed, writes to her and joins with his own camera, until she ends it', async () => {
  const { service, lan, minh } = await openPhones();
  await startLivecam(lan);

  // the feed shows the stream after a restart
  await minh.reload();
  await press(minh, 'Đang phát Livecam');
  await press(minh, 'Tin nhắn');
  await chatField(minh).tap();
  await minh.keyboard.type('Chào chị Lan!');
  await press(minh, 'Gởi');
  await press(lan, 'Tin nhắn');
  await chatField(lan).waitFor();
  await lan.getByText('Chào chị Lan!', { exact: true }).and(lan.locator(':not([inert] *)')).waitFor();

  await Promise.all([leaveChat(lan), leaveChat(minh)]);
  await press(minh, 'Livecam nhóm');
  await press(minh, /^Có$/);
  await minh.getByRole('alertdialog').getByRole('button', { name: 'Đóng' }).tap();
  // his camera stays on while he waits, also when somebody else is let in
  await callAs('lan', service, paths.pinConversationAttachment, { roomId: 'lan', id: 'hoa', type: 'chatcam', order: 1 });
  await minh.waitForTimeout(2000);
  expect(await countCameras(minh)).toBe(2);
  await press(lan, /^Yêu cầu Livecam nhóm: 1/);
  await press(lan, /chấp nhận/i);
  await lan.getByRole('button', { name: 'Đóng' }).last().tap();
  for (const page of [lan, minh]) await expect.poll(() => countCameras(page)).toBe(2);

  await press(lan, 'Kết thúc');
  await press(lan, /^Có$/);
  // Minh's own stream continues until he ends it
  await expect.poll(() => countCameras(minh)).toBe(1);
});
