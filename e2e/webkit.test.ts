/*
 * Runs the main paths of the app in WebKit: signing in, commenting, keeping drafts, starting
 * offline, and sending media between two phones. Each test opens its phones through openAs, which
 * also signs the person in and registers the closing of the browser. The phone types into whatever
 * has the focus and finds elements by role and name, so the steps wait for a screen before they
 * use it.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { Service } from 'service/service';
import { expect, inject, onTestFinished, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { LAN, MINH } from './app';
import { startReleases } from './release';
import { buildFor, newService } from './service';
import { openPhone, type Phone, waitFor } from './webkit/phone';

type Person = typeof LAN;

/** After this, the previous tab can still be touched for a moment. */
async function openTab(phone: Phone, name: string): Promise<void> {
  await phone.tap('tab', name);
  // screens may contain tabs with the same name, and are drawn before they open
  const isOpen = (label: string) =>
    Array.from(document.querySelectorAll(`[role=tab][aria-selected=true][aria-label^="${label}"]`)).some(
      (tab) => !tab.closest('[inert]'),
    );
  await waitFor(() => phone.run(isOpen, name), `The tab "${name}" does not open`);
}

/**
 * The fields are awaited but not tapped, so typing relies on each field having the focus when it
 * appears. The name at the end shows that the sign-in is complete.
 */
async function signIn(phone: Phone, { number, name }: Person): Promise<void> {
  await phone.tap('button', 'Đồng ý');
  await openTab(phone, 'Chức năng');
  await phone.tap('button', 'Đăng nhập');
  await phone.find('textbox', 'Số điện thoại');
  await phone.type(number);
  await phone.tap('button', 'Tiếp tục');
  await phone.find('textbox', 'Mã');
  await phone.type('123456');
  await phone.find('text', name);
}

/** Opens the app on a new phone and signs a person in. The test fails if a page reports any error. */
async function openAs(person: Person, service: Service, address = inject('appUrl')): Promise<Phone> {
  // Belongs to the script that runs before the scripts of each page, so the build settings are
  // there again after a reload.
  const firstScript = `globalThis.phoneTest = ${JSON.stringify({ build: buildFor(service) })}`;
  const phone = await openPhone(address, firstScript);
  // Registered before the sign-in, so the browser is closed even if that fails. The errors are
  // compared after closing, because close waits for the end of the browser's output, and late
  // messages count too.
  onTestFinished(async () => {
    await phone.close();
    expect(phone.errors).toEqual([]);
  });
  await signIn(phone, person);
  return phone;
}

async function openChat(phone: Phone, { name }: Person): Promise<void> {
  await openTab(phone, 'Tin nhắn');
  await phone.tap('text', name);
  await phone.find('textbox', 'Tin nhắn');
}

/** The text of a field, after enough time to restore it. */
async function read(phone: Phone, field: string): Promise<string> {
  await phone.find('textbox', field);
  // The field can be there before its draft is, so the text comes from a second search after the
  // pause.
  await wait(1000);
  return (await phone.find('textbox', field)).text;
}

/** Each phone starts a new browser, which takes long. */
const TIMEOUT = 180_000;

test('signs in and comments', { timeout: TIMEOUT }, async () => {
  const phone = await openAs(LAN, await newService());
  await openTab(phone, 'Thông báo');
  await phone.tap('button', 'Phạm Thu Hoa đã bình luận');
  await phone.find('heading', '48 Bình luận');
  await phone.tap('textbox', 'Viết bình luận');
  await phone.type('Chốt phở!');
  await phone.tap('button', 'Gởi');
  // The count rises from 48 to 49 with the new comment.
  await phone.find('heading', '49 Bình luận');
  await phone.find('text', 'Chốt phở!');
});

test(
  'keeps an unsent message after a reload, and shows others immediately that the user is offline',
  { timeout: TIMEOUT },
  async () => {
    const service = await newService();
    const phone = await openAs(LAN, service);
    // Recording starts before the chat opens, so the call made around the reload can't be missed.
    const presence = service.record(paths.keepActive);
    await openChat(phone, MINH);
    await phone.tap('textbox', 'Tin nhắn');
    await phone.type('Mai chạy bộ');
    await phone.reload();
    await expect.poll(() => presence).toContainEqual(expect.objectContaining({ status: 'offline' }));
    await openChat(phone, MINH);
    const message = await read(phone, 'Tin nhắn');

    await openTab(phone, 'Vek');
    await phone.tap('button', 'Đăng bài mới');
    await phone.tap('textbox', 'Nội dung vop');
    await phone.type('Nước trong veo');
    await phone.reload();
    await phone.tap('button', 'Đăng bài mới');
    const post = await read(phone, 'Nội dung vop');
    // Both drafts are compared at once, so a failure shows which of them was lost.
    expect({ message, post }).toEqual({ message: 'Mai chạy bộ', post: 'Nước trong veo' });
  },
);

test('starts without a connection', { timeout: TIMEOUT }, async () => {
  // This test needs a server of its own, since it stops it below.
  const { address, close } = await startReleases();
  const phone = await openAs(LAN, await newService(), address);
  // Only a page controlled by a service worker can load without the server, so closing it earlier
  // would make the reload fail.
  await waitFor(() => phone.run(() => Boolean(navigator.serviceWorker.controller)), 'The app is not kept');
  await close();
  await phone.reload();
  await openTab(phone, 'Chức năng');
  await phone.find('text', LAN.name);
  await openTab(phone, 'Vek');
  await phone.tap('button', 'Đăng bài mới');
  await phone.find('textbox', 'Nội dung vop');
});

test('sends a photo and a voice note to a second phone', { timeout: TIMEOUT }, async () => {
  const service = await newService();
  // The two browsers start side by side, which saves time within the limit of the test.
  const [lan, minh] = await Promise.all([openAs(LAN, service), openAs(MINH, service)]);
  await openChat(minh, LAN);
  const countVoiceNotes = () => minh.run(() => document.querySelectorAll('[aria-label^="Phát, "]').length);
  // The chat may contain voice notes already, so the end of the test looks for an increase and not
  // for a fixed number.
  const before = await countVoiceNotes();

  await openChat(lan, MINH);
  await lan.tap('button', 'Ảnh gần đây');
  await lan.tap('button', 'CHO PHÉP');
  await lan.tap('button', 'Chọn ảnh và video');
  await lan.pickFile('service/media/bien.jpg');
  await minh.find('img', 'Ảnh');

  // The pointer stays down until lift is called, and the recording goes on in between.
  await lan.press('button', 'Ghi âm');
  await lan.find('text', 'Kéo sang trái để hủy');
  // WebKit's recorder loses the end, so record longer
  await wait(3000);
  await lan.lift();
  await waitFor(async () => (await countVoiceNotes()) > before, 'No voice note has come');
});
