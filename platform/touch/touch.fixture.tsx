// Touchable elements for the tests. Presses are listed in the page's variable `presses`.
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, TextInput, View, type ViewStyle } from 'react-native';
import { BouncePress, TapArea, TouchableOpacity } from '.';

declare global {
  // It has to be `var`, since `let` and `const` don't add a property to the type of `globalThis`.
  var presses: string[];
}
globalThis.presses = [];
/**
 * Returns a handler that ignores its arguments, so the same helper serves presses, long presses
 * and double taps.
 */
const tell = (what: string) => () => void presses.push(what);

/**
 * The tests rely on this width: they find the left edge by subtracting 50 from the centre.
 */
const box = { width: 100, height: 60, backgroundColor: '#D5F3EE' };

/** Reveals another button when pressed. */
function Cover() {
  // Nothing sets this back, so the cover can be pressed once per page load.
  const [isOpen, setOpen] = useState(true);
  return (
    <View style={box}>
      <TouchableOpacity onPress={tell('beneath')} style={box} />
      {isOpen ? <BouncePress testID="cover" onPress={() => setOpen(false)} style={{ ...box, position: 'absolute' }} /> : null}
    </View>
  );
}

/** A long press covers it with another button. */
function Covered() {
  // Once opened, the second button stays on top, and `covered` can't be touched again until the
  // page reloads.
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={box}>
      <TouchableOpacity testID="covered" delayLongPress={200} onLongPress={() => setOpen(true)} style={box} />
      {isOpen ? <TouchableOpacity testID="opened" onPress={tell('opened')} style={{ ...box, position: 'absolute' }} /> : null}
    </View>
  );
}

// The tests depend on some of these sizes and properties. The card's padding leaves room to press
// it beside its inner button, and `touchAction: 'none'` keeps a swipe on `draggable` from
// scrolling the page.
createRoot(document.getElementById('root')!).render(
  <View style={{ padding: 40, gap: 40 }}>
    <TouchableOpacity testID="touchable" hitSlop={20} onPress={tell('press')} onLongPress={tell('long press')} style={box}>
      <Text>Some text to select</Text>
    </TouchableOpacity>
    <TouchableOpacity testID="disabled" disabled hitSlop={20} onPress={tell('disabled')} style={box} />
    <TouchableOpacity testID="card" onPress={tell('card')} style={{ padding: 20, width: 200, backgroundColor: '#eee' }}>
      <Text>Nguyễn Thị Lan</Text>
      <BouncePress
        testID="bounce"
        accessibilityLabel="Like"
        data="like"
        onPress={(data) => presses.push(data)}
        onLongPress={(data) => presses.push(`long ${data}`)}
        style={box}
      />
    </TouchableOpacity>
    <Cover />
    <Covered />
    <View testID="draggable" style={{ ...box, touchAction: 'none' } as ViewStyle} />
    <Text testID="text" onPress={tell('text')}>
      A text that can be pressed
    </Text>
    <TextInput testID="field" style={{ height: 40, borderWidth: 1 }} />
    <TapArea testID="area" onTap={tell('tap')} onDoubleTap={tell('double tap')} style={box} />
  </View>,
);
