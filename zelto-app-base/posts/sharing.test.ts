import { beforeEach, expect, it, vi } from 'vitest';
import { write } from 'platform/clipboard';
import { actionSheet } from 'platform/dialogs';
import { FB_SHARE_DEEP_LINK } from 'zelto-app-base/model/appConstants';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { updateContacts, updatePhoneBookContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { openShare } from './sharing';
import { updateFeedInfos } from './state';

vi.mock('platform/dialogs');
vi.mock('platform/clipboard');

const { dispatch } = store;
const address = `${FB_SHARE_DEEP_LINK}p`;

beforeEach(() => {
  dispatch(updateContacts([{ id: 'an', name: 'An', phoneNumber: '+84900000009' }]));
  dispatch(updatePhoneBookContacts([{ phoneNumber: '+84900000009', firstName: 'Con nợ' }]));
  const description = `Với ${encodePeopleTag({ id: 'an', name: 'An' })} ở biển`;
  dispatch(updateFeedInfos([{ id: 'p', title: 'Nghỉ lễ', description }]));
});

it('hands a post on as its readers see it, without the names of the own phone book', async () => {
  const share = vi.fn(async () => undefined);
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { share }));
  await dispatch(openShare({}));
  await dispatch(openShare({ feedId: 'p' }));
  await dispatch(openShare({ feedId: 'p', title: 'Xem này', quote: 'Biển' }));
  expect(share.mock.calls).toEqual([
    [{ url: address, title: 'Nghỉ lễ', text: 'Với An ở biển' }],
    [{ url: address, title: 'Biển', text: undefined }],
  ]);
  vi.unstubAllGlobals();
});

it('offers the address to copy where the browser can share nothing', async () => {
  vi.mocked(actionSheet).mockResolvedValueOnce(1).mockResolvedValueOnce(0);
  await dispatch(openShare({ feedId: 'p' }));
  expect(write).not.toHaveBeenCalled();
  await dispatch(openShare({ feedId: 'p' }));
  expect(write).toHaveBeenCalledExactlyOnceWith(address);
});
