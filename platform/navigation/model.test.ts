/*
 * Checks the pure functions of the navigation model on small models built by hand, without drawing
 * anything. The helpers build stacks, modals and overlays from ids alone and take their keys from
 * one shared counter. Most expectations name screens by id, but where a function has to find or
 * keep the very same object, `toBe` compares identity.
 */
import { describe, expect, test } from 'vitest';
import { findScreen, findStack, layersInSight, mergeOptionsOf, optionsOf, screensInView, type Modal, type Model } from './model';
import { mergeOptions } from './options';

let keys = 0;

/**
 * Numbers the screens first and the stack last, so no key occurs twice, even across models. The
 * last id is the top screen.
 */
function stack(...ids: string[]) {
  const screens = ids.map((id) => ({ key: (keys += 1), id, name: id, defaults: {}, typeOptions: {}, options: {} }));
  return { key: (keys += 1), options: {}, screens, isOpen: true };
}

const modal = (presentation: Modal['presentation'], ...ids: string[]): Modal => ({
  ...stack(...ids),
  presentation,
  isStack: true,
});

/**
 * The second tab is selected and USER is in both tabs, so a search that simply started with the
 * first tab would find the wrong one.
 */
const model = (modals: Modal[] = [], overlays: string[] = []): Model => ({
  root: {
    key: (keys += 1),
    id: 'TABS',
    options: {},
    stacks: [stack('HOME', 'USER', 'POST'), stack('CHATS', 'USER')],
    selected: 1,
    hasTabs: true,
  },
  modals,
  overlays: stack(...overlays).screens,
});

test.each<[string, Model, inView: string[], inSight: string[]]>([
  ['the selected tab', model(), ['USER'], ['root']],
  ['nothing below a full-screen modal', model([modal('fullScreen', 'EDITOR', 'TOPIC')]), ['TOPIC'], ['EDITOR']],
  ['nothing below a sheet, although part of it can be seen', model([modal('sheet', 'LINK')]), ['LINK'], ['root', 'LINK']],
  [
    'the screens below modals over the current context, down to the first other modal',
    model([modal('fullScreen', 'CAMERA'), modal('overCurrentContext', 'INPUT'), modal('overCurrentContext', 'PHOTO')]),
    ['CAMERA', 'INPUT', 'PHOTO'],
    ['CAMERA', 'INPUT', 'PHOTO'],
  ],
  ['overlays, on top', model([modal('fullScreen', 'EDITOR')], ['BANNER']), ['EDITOR', 'BANNER'], ['EDITOR']],
])('includes in the view: %s', (_, shown, inView, inSight) => {
  expect(screensInView(shown).map((screen) => screen.id)).toEqual(inView);
  // A modal is named by its first screen here and by its top screen above. The modal with EDITOR
  // and TOPIC therefore gives TOPIC in view, but EDITOR in sight.
  const { root, modals } = layersInSight(shown);
  expect([...(root ? ['root'] : []), ...modals.map(({ screens }) => screens[0]!.id)]).toEqual(inSight);
});

test('finds the topmost component with an id: first in modals, then in the selected tab, then in the others', () => {
  const shown = model([modal('fullScreen', 'USER', 'LINK', 'USER')]);
  const [home, chats] = shown.root!.stacks;
  // USER is at positions 0 and 2 of the modal, and the upper one wins.
  expect(findScreen(shown, 'USER')).toBe(shown.modals[0]!.screens[2]);
  // Without the modal, both tabs hold USER, and the selected one comes first.
  expect(findStack({ ...shown, modals: [] }, 'USER')).toBe(chats);
  expect(findStack(shown, 'POST')).toBe(home);
  expect(findStack(shown, 'NOWHERE')).toBeUndefined();
});

describe('merging options', () => {
  test('merges sections, but replaces lists, components and pictures', () => {
    const bar = { visible: true, title: { component: { name: 'Title', passProps: { id: 1 } } }, rightButtons: [{ id: 'a' }] };
    const merged = mergeOptions(
      { topBar: bar, layout: { backgroundColor: 'white' } },
      { topBar: { title: { component: { name: 'Title' } }, rightButtons: [] }, layout: undefined },
      undefined,
    );
    // The old `passProps` are gone because a component is replaced as a whole. The undefined
    // section and the undefined argument change nothing.
    expect(merged).toEqual({
      topBar: { visible: true, title: { component: { name: 'Title' } }, rightButtons: [] },
      layout: { backgroundColor: 'white' },
    });
  });

  test('prefers more specific options', () => {
    const [screen] = stack('POST').screens;
    const names = ['default', 'root', 'stack', 'type', 'screen'];
    // Each round adds one more level, and the last one given has to win. With `last` = 1, only
    // "default" and "root" are set, so "root" is expected.
    const winners = names.map((_, last) => {
      const given = names.slice(0, last + 1).map((backgroundColor) => ({ layout: { backgroundColor } }));
      const [defaults = {}, ofRoot, ofStack, typeOptions = {}, options = {}] = given;
      return optionsOf({ ...screen!, defaults, typeOptions, options }, ofRoot, ofStack).layout!.backgroundColor;
    });
    expect(winners).toEqual(names);
  });

  test('returns the same model if a badge doesn’t change, and clears the badge with null', () => {
    const marked = mergeOptionsOf(model(), 'CHATS', { bottomTab: { badge: '9+' } });
    expect(mergeOptionsOf(marked, 'CHATS', { bottomTab: { badge: '9+' } })).toBe(marked);
    expect(mergeOptionsOf(marked, 'NOWHERE', { bottomTab: { badge: '1' } })).toBe(marked);
    const cleared = mergeOptionsOf(marked, 'CHATS', { bottomTab: { badge: undefined } });
    expect(cleared.root!.stacks[1]!.screens[0]!.options.bottomTab!.badge).toBeUndefined();
    // The tab that wasn't changed keeps its identity.
    expect(cleared.root!.stacks[0]).toBe(marked.root!.stacks[0]);
  });
});
