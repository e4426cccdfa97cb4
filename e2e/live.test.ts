import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { startGateway } from 'service/gateway';
import { expect, test } from 'vitest';
import { agree, LAN, MINH, openApp, openTab, signIn } from './app';
import { newPhone } from './phone';
import { newService } from './service';

/** What lies beneath something else has buttons of the same names. */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).and(page.locator(':not([inert] *)')).filter({ visible: true }).first().tap();

/**
 * Of the stream that fills the screen, or the window in its corner, over as long as the phones of these tests take from one
 * tone to the next.
 */
const perceive = (page: Page, share = 1) =>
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
    for (const end = performance.now() + 1500; performance.now() < end; ) {
      await new Promise((resolve) => setTimeout(resolve, 20));
      canvas.drawImage(video, 0, 0, 32, 32);
      pictures.add(canvas.getImageData(0, 0, 32, 32).data.join());
      analyser.getFloatTimeDomainData(samples);
      loudest = Math.max(loudest, ...samples);
    }
    await sound.close();
    return `${pictures.size > 3 ? 'moving' : 'still'}, ${loudest > 0.01 && !video.muted ? 'loud' : 'silent'}`;
  }, share);

/** How many pictures of a camera the phone has shown. */
const countPictures = (page: Page) =>
  page.evaluate(() => document.querySelector('video')?.getVideoPlaybackQuality().totalVideoFrames ?? 0);

/** How many cameras are to be seen, their pictures moving. */
const countCameras = (page: Page) =>
  page.evaluate(async () => {
    const videos = Array.from(document.querySelectorAll('video')).filter((video) => video.checkVisibility());
    const count = () => videos.map((video) => video.getVideoPlaybackQuality().totalVideoFrames);
    const before = count();
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return count().filter((pictures, index) => pictures > before[index]!).length;
  });

/** Lan and Minh, each among their messages. */
async function openPhones() {
  const service = await newService(await startGateway());
  const place = { latitude: 10.77, longitude: 106.7 };
  async function openMessages(person: typeof LAN): Promise<Page> {
    const phone = await newPhone({ permissions: ['camera', 'microphone', 'geolocation'], geolocation: place });
    const page = await openApp(service, { phone });
    await agree(page);
    await signIn(page, person);
    await openTab(page, 'Tin nhắn');
    return page;
  }
  return Promise.all([openMessages(LAN), openMessages(MINH)]);
}

// These fail where no video gateway can run, and say what is missing: nothing else would tell that live video works.

test('Lan goes live, and Minh sees and hears her until she ends it', async () => {
  const [lan, minh] = await openPhones();
  await press(lan, 'Chatcam');
  await press(lan, /^Livecam - /);
  await press(lan, 'Bắt đầu Livecam');
  await press(minh, /đang chat cam/);
  await expect.poll(() => perceive(minh)).toBe('moving, loud');

  await press(lan, 'Kết thúc');
  await press(lan, /^Có$/);
  await expect.poll(() => perceive(minh)).toBe('nothing');
}, 120_000);

test('a livecam goes on in a small window when a notice leads elsewhere', async () => {
  const [lan, minh] = await openPhones();
  await press(lan, 'Chatcam');
  await press(lan, /^Livecam - /);
  await press(lan, 'Bắt đầu Livecam');
  await press(minh, /đang chat cam/);
  await expect.poll(() => perceive(minh)).toBe('moving, loud');
  await minh.evaluate(() => phoneTest!.push!.tap({ data: { action: 'hot-feed', threadId: 'mua-an-gi' } }));
  await minh.getByRole('heading', { name: 'Bình luận' }).waitFor();
  await expect.poll(() => countCameras(minh)).toBe(1);
}, 120_000);

test('Minh hears a livecam on in a small window, and gets in again with the passcode that Lan sets meanwhile', async () => {
  const [lan, minh] = await openPhones();
  await press(lan, 'Chatcam');
  await press(lan, /^Livecam - /);
  await press(lan, 'Bắt đầu Livecam');
  await press(minh, /đang chat cam/);
  await expect.poll(() => perceive(minh)).toBe('moving, loud');
  await press(minh, 'Thu nhỏ');
  await expect.poll(() => perceive(minh, 1 / 3)).toBe('moving, loud');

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
  await expect.poll(() => perceive(minh)).toBe('moving, loud');
}, 120_000);

test('Minh asks to see the chatcam that Lan shows to a group, and does once she agrees', async () => {
  const [lan, minh] = await openPhones();
  // a class that Minh is not in
  await press(lan, /Lớp gốm thứ bảy/);
  await lan.getByRole('button', { name: 'Sửa' }).waitFor({ state: 'hidden' });
  await press(lan, 'Chatcam');
  await press(lan, /^Chatcam - /);
  await expect.poll(() => countPictures(lan)).toBeGreaterThan(0);

  await minh.getByRole('tab', { name: 'Danh bạ' }).tap();
  await press(minh, 'Xem Chatcam');
  await press(minh, 'Gởi yêu cầu');
  // that of the picture: the button in the top bar takes no second press so soon
  await press(lan, /^Yêu cầu: 1/);
  await press(lan, /chấp nhận/i);
  await expect.poll(() => countPictures(minh)).toBeGreaterThan(5);
}, 120_000);

/** From the chat beside a livecam back to its buttons. On a busy phone the first swipe may come to nothing. */
async function leaveChat(page: Page): Promise<void> {
  const chat = page.getByRole('textbox', { name: 'Tin nhắn' }).and(page.locator(':not([inert] *)'));
  do {
    await swipe(page, { from: { x: 40, y: 250 }, by: { x: 320 }, time: 300 });
    await page.waitForTimeout(500);
  } while (await chat.count());
}

test('Minh finds the livecam of Lan in his feed, chats there and joins her party, until she ends it', async () => {
  const [lan, minh] = await openPhones();
  await press(lan, 'Chatcam');
  await press(lan, /^Livecam - /);
  await press(lan, 'Bắt đầu Livecam');
  await lan.getByRole('button', { name: 'Kết thúc' }).waitFor();

  // the next start brings what is new
  await minh.reload();
  await press(minh, 'Đang phát Livecam');
  await press(minh, 'Tin nhắn');
  await minh.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true }).tap();
  await minh.keyboard.type('Chào chị Lan!');
  await press(minh, 'Gởi');
  await press(lan, 'Tin nhắn');
  // the chat has come to rest with it
  await lan.getByText('Chào chị Lan!').filter({ visible: true }).tap({ trial: true });

  await Promise.all([leaveChat(lan), leaveChat(minh)]);
  await press(minh, 'Livecam nhóm');
  await press(minh, /^Có$/);
  await minh.getByRole('alertdialog').getByRole('button', { name: 'Đóng' }).tap();
  await press(lan, /^Yêu cầu Livecam nhóm: 1/);
  await press(lan, /chấp nhận/i);
  await lan.getByRole('button', { name: 'Đóng' }).last().tap();
  for (const page of [lan, minh]) await expect.poll(() => countCameras(page)).toBe(2);

  await press(lan, 'Kết thúc');
  await press(lan, /^Có$/);
  // his own stays until he ends it too
  await expect.poll(() => countCameras(minh)).toBe(1);
}, 120_000);
