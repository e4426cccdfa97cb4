// A list of 300 people with various names and relations.
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { setAppApis, setReduxContext } from 'common-components/registries';
import type { Profile } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { PeopleList } from './PeopleList';

/**
 * Long, with stacked accents and an emoji joined from several, which are hard cases for the height
 * and width of a row.
 */
const LONG_NAME = 'Công Tằng Tôn Nữ Thanh Thảo Nguyên Hạ Miên Tiểu Thư 👩‍👩‍👧';
const KINDS: Profile[] = [
  { name: 'Lê Bảo' },
  { name: 'Đỗ Thị Ế', friendStat: { mutualCount: 3 } },
  { name: LONG_NAME, following: true, connect: true },
  { name: LONG_NAME, friendStat: { mutualCount: 1200 }, following: true },
  { name: LONG_NAME, isFriend: true, onlineStatus: { status: 'online' } },
];
/**
 * The kinds take turns, so neighbours differ: person-7 gets 7 % 5 = 2, the long name with
 * following and connect.
 */
const profiles = Array.from({ length: 300 }, (_, place) => ({ id: `person-${place}`, ...KINDS[place % KINDS.length] }));

setReduxContext(offeredOperations, store);
// Answers with all 300 people at once and no nextToken, so there is no second page to wait for.
setAppApis({ getFriends: () => Promise.resolve({ profiles, size: profiles.length }) });
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <PeopleList />
  </Provider>,
);
