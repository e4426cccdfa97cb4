// `&count=` posts. `&plain` is the baseline: the same number of posts, or of messages with `&rows=messages`, all drawn
// in a plain scroll box.
import { createRoot } from 'react-dom/client';
import { View, type ViewStyle } from 'react-native';
import { List } from 'platform/lists';
import { Message, Post, samples, type Sample } from './samples';

const query = new URLSearchParams(location.search);
const isChat = query.get('rows') === 'messages';
const data = samples(Number(query.get('count')));
const keyOf = ({ key }: Sample) => key;
const renderItem = (sample: Sample) => (isChat ? <Message sample={sample} /> : <Post sample={sample} />);

function PlainRows() {
  return (
    <View ref={toEnd} style={{ flex: 1, overflowY: 'auto' } as ViewStyle}>
      {data.map((sample) => (
        <View key={sample.key}>{renderItem(sample)}</View>
      ))}
    </View>
  );
}

function toEnd(view: View | null) {
  const element = view as unknown as HTMLElement | null;
  if (element && isChat) element.scrollTop = element.scrollHeight;
}

createRoot(document.getElementById('root')!).render(
  query.has('plain') ? <PlainRows /> : <List data={data} keyOf={keyOf} renderItem={renderItem} estimatedItemSize={450} />,
);
