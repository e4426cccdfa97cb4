import { test } from 'vitest';
import { openAsLan } from './app';
import { newService } from './service';

const service = await newService();

test('the counts on a card lead to lists of people, and each row to a person', async () => {
  const page = await openAsLan(service);
  await page.getByText('người làm quen', { exact: true }).tap();
  await page.getByRole('tab', { name: 'Người làm quen', selected: true }).waitFor();
  await page.getByText('10 người làm quen').waitFor();
  await page.getByRole('tab', { name: 'Bạn bè' }).tap();
  await page.getByText('5 bạn bè').waitFor();
  await page.getByRole('button', { name: 'Trần Minh' }).filter({ visible: true }).tap();
  await page.getByRole('heading', { name: 'Trần Minh' }).waitFor();
  await page.getByText('1 bạn chung').filter({ visible: true }).last().tap();
  await page.getByRole('tab', { name: 'Bạn chung', selected: true }).waitFor();
});
