// A field below two lists: dragging the first one closes the keyboard, tapping the second one doesn't.
import { createRoot } from 'react-dom/client';
import { Text, TextInput, View } from 'react-native';
import { dismissKeyboard, onKeyboard, type KeyboardEventName } from './keyboard';
import { List } from './lists';
import { TouchableOpacity } from './touch';

declare global {
  var keyboard: { events: [event: string, height: number][]; dismiss(): void };
}
const events: [string, number][] = [];
// Tests empty this same array in place, so the listeners below can go on pushing into it.
globalThis.keyboard = { events, dismiss: dismissKeyboard };
const names: KeyboardEventName[] = ['willShow', 'didShow', 'willHide', 'didHide', 'didChangeFrame'];
// Subscribes before anything is rendered, so a test that has seen a row can rely on the listeners.
for (const name of names) onKeyboard(name, (height) => events.push([name, height]));

/**
 * Enough rows to make the lists scroll: their padding alone adds up to 60 × 24 = 1440.
 */
const ROWS = Array.from({ length: 60 }, (_, index) => String(index));
const keyOf = (row: string) => row;
/**
 * A press is recorded among the keyboard events, with 0 in place of a height.
 */
const renderItem = (row: string) => (
  <TouchableOpacity onPress={() => events.push([`row ${row}`, 0])} style={{ padding: 12 }}>
    <Text>Row {row}</Text>
  </TouchableOpacity>
);

// The field comes last, so its position shows how far down the page reaches.
createRoot(document.getElementById('root')!).render(
  <View style={{ flex: 1 }}>
    <List data={ROWS} keyOf={keyOf} renderItem={renderItem} keyboardDismissMode="on-drag" testID="drag" />
    <List data={ROWS} keyOf={keyOf} renderItem={renderItem} keyboardShouldPersistTaps="always" testID="tap" />
    <TextInput testID="field" style={{ height: 40, borderWidth: 1 }} />
  </View>,
);
