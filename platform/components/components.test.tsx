/*
 * Renders the same content with our simplified components and with the library's, and expects
 * equal elements. Further tests check which characters `Text` drops before drawing.
 */
import { type ComponentType, type ReactNode, use } from 'react';
import type { TextProps } from 'react-native';
import * as whole from 'react-native-web';
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext.js';
import { describe, expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { LINE_HEIGHT, Text } from './Text';
import { View } from './View';

/** The library's text with our own line height. */
const PlainText = ({ style, ...props }: TextProps) => (
  <whole.Text {...props} style={use(TextAncestorContext) ? style : [LINE_HEIGHT as object, style]} />
);

/**
 * A case receives its components as arguments, so that one description can be drawn with either
 * pair.
 */
type Draw = (components: { View: ComponentType<object>; Text: ComponentType<object> }) => ReactNode;

const big = { width: 20 };

// The heading isn't a plain role, so it takes the way through the library's own view. The other
// cases have only plain properties and test the simplified elements.
describe('simplified components render the same HTML as the component library', () => {
  it.each<[string, Draw]>([
    ['a view', ({ View }) => <View {...{ style: [big, { margin: 3 }], testID: 'box', pointerEvents: 'box-none' }} />],
    ['a hidden mark', ({ View }) => <View {...{ 'aria-hidden': true, 'aria-label': 'x', role: 'img' }} />],
    ['a heading', ({ View }) => <View {...{ role: 'heading', 'aria-level': 2, onLayout: undefined }} />],
    ['a text', ({ Text }) => <Text {...{ style: big, children: ['Lan', 1] }} />],
    ['a line', ({ Text }) => <Text {...{ numberOfLines: 1, ellipsizeMode: 'clip', children: 'Lan' }} />],
    ['some lines', ({ Text }) => <Text {...{ numberOfLines: 3, ellipsizeMode: 'middle', children: 'Lan' }} />],
    [
      'texts and a view within a text',
      ({ Text, View }) => <Text {...{ children: [<Text key="a" {...{ numberOfLines: 1 }} />, <View key="b" />] }} />,
    ],
  ])('%s', (_what, draw) => {
    const drawn = [
      { View, Text },
      { View: whole.View, Text: PlainText },
    ].map((components) => {
      const { container, draw: show } = newDrawing();
      show(draw(components as Parameters<Draw>[0]));
      return container.firstElementChild!;
    });
    // `isEqualNode` compares elements, attributes and texts at every depth, but not the order of
    // attributes. The message shows both versions if they differ.
    expect(drawn[0]!.isEqualNode(drawn[1]!), drawn.map(({ outerHTML }) => outerHTML).join('\n')).toBe(true);
  });
});

it('draws no more marks on a letter than any language needs, since they would cover other texts', () => {
  const { container, draw } = newDrawing();
  // The two marks alternate, which makes 80 in a row on the letter "o".
  const piled = `Lo${'\u0301\u0316'.repeat(40)}an`;
  draw(
    <Text>
      {piled} {piled}
    </Text>,
  );
  const kept = `Lo${'\u0301\u0316'.repeat(40).slice(0, 5)}an`;
  expect(container.textContent).toBe(`${kept} ${kept}`);
});

it('draws a link as it is, also after a character that reverses text', () => {
  const { container, draw } = newDrawing();
  draw(
    <Text>
      {'Xem \u202e'}
      <Text>https://evil.vn/moc.knab//:sptth</Text>
    </Text>,
  );
  // Only the reversing character is gone. The inner text keeps its order, so the reader sees the
  // address just as it was written.
  expect(container.textContent).toBe('Xem https://evil.vn/moc.knab//:sptth');
});
