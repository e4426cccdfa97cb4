import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { List } from '.';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

const keyOf = (name: string) => name;
const draw = vi.fn((name: string) => <Text>{name}</Text>);

/** Without a layout to measure, the list still draws what would fill the page, and each row once. */
test('only changed rows are drawn again', () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const names = Array.from({ length: 1000 }, (_, index) => `name ${index}`);
  const show = (data: string[], extraData?: string) =>
    act(() =>
      root.render(
        <List
          data={data}
          keyOf={keyOf}
          renderItem={draw}
          extraData={extraData}
          ListEmptyComponent={<Text>Nobody</Text>}
        />,
      ),
    );

  show(names);
  const drawn = draw.mock.calls.length;
  expect(drawn).toBeGreaterThan(5);
  expect(drawn).toBeLessThan(30);

  draw.mockClear();
  show(['renamed', ...names.slice(1)]);
  expect(draw.mock.calls.map(([name]) => name)).toEqual(['renamed']);
  show(['renamed', ...names.slice(1)], 'another language');
  expect(draw).toHaveBeenCalledTimes(drawn + 1);

  show([]);
  expect(document.body.textContent).toBe('Nobody');
  act(() => root.unmount());
});
