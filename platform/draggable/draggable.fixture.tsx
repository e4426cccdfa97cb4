/*
 * Renders one draggable window with three resting points and logs what it reports. The log and the
 * function that changes the props are published on `globalThis`, where a browser test reaches them
 * from outside the page.
 */
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { TouchableOpacity } from 'platform/touch';
import { Draggable, type DraggableProps } from './index';

declare global {
  var draggableTest: {
    /** The reported events, in order. */
    told: string[];
    /**
     * Replaces the props of the previous call instead of adding to them. Those left out return to
     * the values set in `Window`.
     */
    show(props: Partial<DraggableProps>): void;
  };
}
/**
 * Lives outside the component, so the published array stays the same one across renders.
 */
const told: string[] = [];
const tell = (what: string) => void told.push(what);

const CORNERS = [
  { x: 0, y: 0, id: 'upper' },
  { x: 250, y: 0, id: 'right' },
  { x: 0, y: 600, id: 'lower' },
];

function Window() {
  const [props, show] = useState<Partial<DraggableProps>>({});
  useEffect(() => {
    globalThis.draggableTest = { told, show };
  }, []);
  return (
    <View style={{ flex: 1 }}>
      <Draggable
        snapPoints={CORNERS}
        testID="window"
        onDrag={({ state, target }) => tell(target ? `${state} to ${target.id}` : state)}
        onSnap={({ id }) => tell(`at ${id}`)}
        style={{ position: 'absolute', left: 0, top: 0 }}
        {...props}
      >
        <TouchableOpacity onPress={() => tell('pressed')} style={{ width: 120, height: 80, backgroundColor: '#D5F3EE' }}>
          <Text>Drag me</Text>
        </TouchableOpacity>
      </Draggable>
    </View>
  );
}
createRoot(document.getElementById('root')!).render(<Window />);
