/*
 * Takes a post from Lan's phone into a new group and on to Minh's phone. The group has to exist
 * and hold a first message before the post is shared, because Lan picks it by name from the list
 * of chats. Minh opens the group only at the end and must find both there.
 */
import { test } from 'vitest';
import { inFront, openAsLanAndMinh, openTab, watchGuide } from './app';
import { newService } from './service';

test('Lan creates a group and shares a post with it, and the others can read it there', async () => {
  const service = await newService();
  const [lan, minh] = await openAsLanAndMinh(service);
  await openTab(lan, 'Tin nhắn');
  // `exact` also compares the case, which keeps this button apart from `CHAT` below.
  const begin = lan.getByRole('button', { name: 'Chat', exact: true });
  const search = lan.getByPlaceholder('Nhập tên hoặc số điện thoại');
  await begin.tap();
  await search.waitFor();
  // Leaves the search once without a choice, to show that it opens again afterwards.
  await lan.goBack();
  await search.waitFor({ state: 'detached' });
  await begin.tap();
  // Each search replaces the text of the one before, yet the first choice must be kept: Lan and
  // the two chosen make the 3 members below.
  for (const [text, name] of [
    ['tran minh', 'Trần Minh'],
    ['hoa', 'Phạm Thu Hoa'],
  ] as const) {
    await search.fill(text);
    await lan.getByRole('checkbox', { name }).tap();
  }
  await lan.getByRole('button', { name: 'CHAT', exact: true }).tap();
  await lan.getByText('3 thành viên').waitFor();
  await lan.getByRole('textbox').and(inFront(lan)).last().tap();
  await lan.keyboard.type('Chào cả nhà');
  await lan.getByRole('button', { name: 'Gởi', exact: true }).filter({ visible: true }).tap();

  await openTab(lan, 'Vek');
  await watchGuide(lan);
  await lan.getByRole('button', { name: 'Thả tim' }).filter({ visible: true }).first().tap();
  await lan.getByText('Chia sẻ', { exact: true }).filter({ visible: true }).first().tap();
  await lan.getByRole('checkbox', { name: 'Chat Nhóm' }).tap();
  // The number in the heading counts the chosen chats.
  await lan.getByRole('heading', { name: 'Chia sẻ (1)' }).waitFor();
  await lan.getByRole('button', { name: 'Gởi', exact: true }).and(inFront(lan)).last().tap();

  await openTab(minh, 'Tin nhắn');
  await minh.getByText('Chat Nhóm').filter({ visible: true }).first().tap();
  const shared = minh.getByText(/Nguyễn Hữu Cảnh lại thành sông/).filter({ visible: true });
  await shared.first().waitFor();
  // `attached` is enough here: the message must be in the page, even if it is not visible.
  await minh.getByText('Chào cả nhà').first().waitFor({ state: 'attached' });
});
