// A viewer with three zoomable pictures, the last of them very long, and single pictures that need a token or fail.
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { PagedList } from 'platform/lists';
import { Image, imageSize, ZoomImage } from '.';

declare global {
  // Only `var` declares a property of `globalThis`; `let` and `const` would not.
  var events: [event: string, value?: unknown][];
  var sizeOf: typeof imageSize;
}
globalThis.events = [];
globalThis.sizeOf = imageSize;
/**
 * Makes a handler that records its argument under the given name: `tell('page')` called with 1
 * adds `['page', 1]`.
 */
const tell =
  (event: string) =>
  (value?: unknown): void =>
    void events.push([event, value]);

/**
 * The small picture and the first two pages use the same address and headers, which is what lets
 * them share a request.
 */
const source = { uri: '/picture.svg', headers: { 'X-ACCESS-TOKEN': 'token' } };
const keyOf = (page: number) => String(page);
/**
 * The last page asks for the long picture and sends no headers.
 */
const renderItem = (page: number) => (
  <ZoomImage
    source={page === 2 ? { uri: '/long.svg' } : source}
    onTap={tell('tap')}
    accessibilityLabel={`Picture ${page}`}
    style={{ flex: 1 }}
  />
);

createRoot(document.getElementById('root')!).render(
  <View style={{ flex: 1 }}>
    <View style={{ flexDirection: 'row', height: 60, gap: 10 }}>
      <Image
        source={{ ...source, width: 60, height: 60 }}
        accessibilityLabel="Plain"
        onLoadStart={tell('start')}
        onLoad={tell('load')}
        onLoadEnd={tell('end')}
      />
      <Image
        source={{ uri: '/missing.svg' }}
        accessibilityLabel="Missing"
        onError={tell('error')}
        style={{ width: 60, height: 60 }}
      />
    </View>
    <PagedList data={[0, 1, 2]} keyOf={keyOf} renderItem={renderItem} onSettled={tell('page')} />
  </View>,
);
