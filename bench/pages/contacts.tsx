// `&count=` contacts, each with avatar, online badge and time. `&plain` draws all of them in a plain scroll box.
import { Map } from 'immutable';
import { createRoot } from 'react-dom/client';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Provider } from 'react-redux';
import { legacy_createStore as createStore } from 'redux';
import { ContactRow } from 'common-components/people/ContactRow';
import { OnlineBadge } from 'common-components/people/OnlineBadge';
import { PassingContact } from 'common-components/people/PassingContact';
import { TimeText } from 'common-components/time/TimeText';
import { List } from 'platform/lists';
import { servePictures } from './pictures';

/**
 * Both parameters are read once, so another count or the plain box needs a new load of the page.
 */
const query = new URLSearchParams(location.search);
const now = Date.now();
const NAMES = ['Nguyễn Thị Lan', 'Trần Hoàng Minh', 'Công Tằng Tôn Nữ Thanh Thảo', 'Lê Quốc Bảo', 'Đỗ Quân'];
const STATUSES = ['online', 'offline', 'offline', 'livecam', 'offline'];

/**
 * Names and statuses both repeat after five rows, so a name keeps its status: rows 3, 8 and 13 are
 * all `livecam`. The time starts again after 55 rows: row 54 was seen 54 minutes ago, row 55 just
 * now and row 56 a minute ago.
 */
const contacts = Array.from({ length: Number(query.get('count')) }, (_, number) => ({
  id: `row-${number}`,
  name: `${NAMES[number % NAMES.length]} ${number}`,
  revision: 1,
  status: STATUSES[number % STATUSES.length],
  seenAt: now - (number % 55) * 60_000,
}));

type Contact = (typeof contacts)[number];

const state = {
  authenState: { token: 'sesame', userId: 'row-0', anonymous: false },
  mediaState: { avatarChangeKey: null },
  contactState: { contacts: Map(contacts.map((contact) => [contact.id, contact])), phoneBook: Map() },
};
/**
 * The reducer returns the same object for every action, so nothing that is dispatched can change
 * the state or cause a new drawing through it.
 */
const store = createStore(() => state);

await servePictures();

/**
 * `styles` is declared further down. That works because this function is first called when the
 * page is drawn, after the whole module has run.
 */
const renderItem = ({ id, status, seenAt }: Contact) => (
  <View testID={id}>
    <ContactRow id={id} disabled={false} style={styles.row} renderBelow={() => <TimeText time={seenAt} />} />
    <OnlineBadge status={status} lastOnline={seenAt} height={18} style={styles.badge} />
  </View>
);

/**
 * Has no time below the name and no badge. The shared row style keeps the height at 64, and the
 * padding below the title takes the place of the missing time.
 */
const renderPassing = ({ id }: Contact) => <PassingContact id={id} style={styles.row} titleStyle={styles.aboveTime} />;

const styles = StyleSheet.create({
  row: { height: 64, paddingHorizontal: 12 },
  aboveTime: { paddingBottom: 14 },
  badge: { position: 'absolute', left: 42, bottom: 8 },
});

// The 64 in `sizes` is the height in `styles.row`. Change both together, or the list reckons with
// another height than the rows have.
createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    {query.has('plain') ? (
      <View style={{ flex: 1, overflowY: 'auto' } as ViewStyle}>{contacts.map(renderItem)}</View>
    ) : (
      <List data={contacts} keyOf={({ id }) => id} renderItem={renderItem} renderPassing={renderPassing} sizes={{ '': 64 }} />
    )}
  </Provider>,
);
