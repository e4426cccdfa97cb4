// `&count=` posts with one to three pictures, every third with a video that plays while visible. `&plain` draws all of
// them in a plain scroll box.
import { createRoot } from 'react-dom/client';
import { View, type ViewStyle } from 'react-native';
import { Provider } from 'react-redux';
import { MediaView } from 'common-components/media/MediaView';
import { setReduxContext } from 'common-components/registries';
import { List, type InViewRule } from 'platform/lists';
import { getMediaInfo, setActivePlayer } from 'zelto-app-base/media/operations';
import * as media from 'zelto-app-base/media/state';
import { setConfigs } from 'zelto-app-base/model/configs';
import type { Attachment } from 'zelto-app-base/model/records';
import { appearScene } from 'zelto-app-base/navigation/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { Post, samples, type Sample } from './samples';

/**
 * `eager` with the default import gives the addresses at once, as a map from path to address,
 * without loading the files themselves.
 */
const files = import.meta.glob<string>('../../service/media/*.{jpg,mp4}', { query: '?url', import: 'default', eager: true });
// URLs without a host refer to files on the phone
const addresses = Object.values(files).map((file) => new URL(file, location.href).href);
const pictures = addresses.filter((address) => address.endsWith('.jpg'));
const video = addresses.find((address) => address.endsWith('.mp4'))!;

const query = new URLSearchParams(location.search);
const posts = samples(Number(query.get('count')));
const keyOf = ({ key }: Sample) => key;
/**
 * Of twelve posts, 1, 4, 7 and 10 have a video.
 */
const hasVideo = (number: number) => number % 3 === 1;

/** Replaces the media service, which has a code for each medium. */
globalThis.fetch = async (_address, options) => {
  // Reads the first id and answers for that one alone, so a request is expected to hold a single
  // code.
  const [code] = (JSON.parse(String(options!.body)) as { ids: string[] }).ids;
  // Stands for the time that a service needs, so that media arrive after their rows have been
  // drawn.
  await new Promise((resolve) => setTimeout(resolve, 80));
  // The code carries all that is needed: `picture-7` gives the kind `picture` and the number 7.
  // The remainder keeps the number within the pictures there are, so they repeat.
  const [kind, number] = code!.split('-');
  const url = kind === 'video' ? video : pictures[Number(number) % pictures.length];
  return Response.json({ payloads: [{ id: code, payload: { status: 'ready', formats: [{ url, mimeType: 'any/kind' }] } }] });
};

setConfigs({ mediaBaseUrl: location.origin });
// The two operations come after the spread, so they win over anything of the same name in the
// state module.
setReduxContext({ ...media, getMediaInfo, setActivePlayer }, store);
store.dispatch(openSession({ token: 'sesame', userId: 'lan' }, false));
// The component id is the `routeKey` given to each MediaView below. Keep the two the same.
store.dispatch(appearScene({ componentId: 'feed', componentName: 'FEED' }));

/**
 * Three codes are set aside for each post, so no two posts share one. Post 4 has 1 + 4 % 3 = 2
 * pictures, picture-12 and picture-13, and its video comes before them.
 */
function attachmentsOf(number: number): Attachment[] {
  const shown = Array.from({ length: 1 + (number % 3) }, (_, index): Attachment => {
    return { type: 'image', mediaCode: `picture-${number * 3 + index}`, ratio: 1.5 };
  });
  const clip: Attachment = { type: 'video', mediaCode: `video-${number}`, ratio: 16 / 9, coverUrl: pictures[number] };
  return hasVideo(number) ? [clip, ...shown] : shown;
}

const renderItem = (sample: Sample) => (
  <Post sample={sample}>
    {attachmentsOf(sample.number).map((attachment) => (
      <MediaView key={attachment.mediaCode} source={attachment} routeKey="feed" playerId={sample.key} />
    ))}
  </Post>
);

const playInView: InViewRule = {
  percent: 50,
  // The key of a row is also the `playerId` of its media, which is how a row in view leads to its
  // player. It is passed on whether or not the post has a video. With no row in view, it is
  // undefined.
  onChange: ([first]) => void store.dispatch(setActivePlayer(first?.key, true)),
};

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    {query.has('plain') ? (
      <View style={{ flex: 1, overflowY: 'auto' } as ViewStyle}>{posts.map(renderItem)}</View>
    ) : (
      <List data={posts} keyOf={keyOf} renderItem={renderItem} inView={[playInView]} estimatedItemSize={700} />
    )}
  </Provider>,
);
