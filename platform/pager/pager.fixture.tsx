// Long pages below tabs. Either all pages are mounted, or only those that have been shown.
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { ScrollView } from 'platform/lists';
import { Pager, TabBar } from '.';

/**
 * Gives keys a to e with labels such as "Tab a", which the test taps by name.
 */
const ROUTES = ['a', 'b', 'c', 'd', 'e'].map((key) => ({ key, label: `Tab ${key}` }));

/**
 * The text is 3000 high so that the page can scroll.
 */
const renderPage = ({ key }: { key: string }) => (
  <ScrollView testID={`page ${key}`} style={{ flex: 1 }}>
    <Text style={{ height: 3000 }}>{`Page ${key}`}</Text>
  </ScrollView>
);

/**
 * One index feeds both the tab bar and the pager, and both report to `setIndex`, so a swipe also
 * selects a tab and a tap also turns the page.
 */
function Pages({ pages }: { pages: 'visited' | 'all' }) {
  const [index, setIndex] = useState(0);
  return (
    <View testID={pages} style={{ flex: 1 }}>
      <TabBar tabs={ROUTES} index={index} onIndexChange={setIndex} indicatorColor="teal" />
      <Pager pages={pages} routes={ROUTES} index={index} renderPage={renderPage} onIndexChange={setIndex} />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <View style={{ flex: 1 }}>
    <Pages pages="all" />
    <Pages pages="visited" />
  </View>,
);
