/*
 * Runs ContactPicker against the real store, opening it and pressing rows by their visible text.
 * One test covers picking a single person, the other the whole life of a multiple selection:
 * change, submit, loading, dismissal and reopening. The store is shared, so it is reset and filled
 * with the same three contacts before each test.
 */
import { act, createRef } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ContactPicker, type ContactPickerHandle, type ContactPickerProps } from './ContactPicker';

// skips the animations, because jsdom never reports their end
vi.hoisted(() => {
  // Only queries about reduced motion match. The EventTarget supplies the listener methods that
  // callers of matchMedia may use.
  const answer = (query: string) => Object.assign(new EventTarget(), { matches: query.includes('reduced-motion') });
  // Hoisted above the imports, so modules that ask for it while loading find it too.
  globalThis.matchMedia = answer as unknown as typeof matchMedia;
});

/**
 * None of them has an interaction time yet, so a time found later must come from the picker.
 */
const AN = { id: 'an', name: 'An', isFriend: true };
const BO = { id: 'bo', name: 'Bơ', isFriend: true };
const CHI = { id: 'chi', name: 'Chi', isFriend: true };

beforeEach(() => {
  setLanguage('en');
  store.dispatch(resetGlobal());
  store.dispatch(updateContacts([AN, BO, CHI]));
});

const interactTimeOf = (id: string) => selectContacts(store.getState())!.get(id)!.interactTime;
/**
 * The search field stands for the whole picker.
 */
const isOpen = () => document.querySelector('input') !== null;

/**
 * Draws the picker closed; a test has to press "New group" to open it. Replacing the body's
 * children removes what the previous test left there.
 */
function open(props: Partial<ContactPickerProps>) {
  const { container, draw } = newDrawing();
  document.body.replaceChildren(container);
  const ref = createRef<ContactPickerHandle>();
  draw(
    <Provider store={store}>
      <ContactPicker ref={ref} {...props}>
        <Text>New group</Text>
      </ContactPicker>
    </Provider>,
  );
  // Queried again on each call, because rows come and go. A chosen person's name occurs in the
  // strip and again in the list below, so press takes the last match to hit the row.
  const buttons = () => [...document.querySelectorAll<HTMLElement>('[role=button], [role=checkbox]')];
  // icons are letters too, so compare only the end
  const press = (text: string) =>
    act(async () =>
      buttons()
        .findLast(({ textContent }) => textContent.endsWith(text))!
        .click(),
    );
  return { ref, press, chosen: () => buttons().filter((button) => button.ariaChecked === 'true').length };
}

it('selects one person with a press, and lists them first from then on', async () => {
  // Collects the ids and whether the store already had the interaction time when the callback ran,
  // which checks the order of both.
  const steps: unknown[] = [];
  const onSelectContacts = vi.fn((contacts: { id: string }[]) => {
    steps.push(
      contacts.map(({ id }) => id),
      interactTimeOf('bo') !== undefined,
    );
  });
  const { press } = open({ multiple: false, excludedContacts: [CHI], onSelectContacts });
  await press('New group');
  // A picker for one person has neither check marks nor a done button.
  expect(document.querySelector('[role=checkbox]')).toBeNull();
  expect(document.body.textContent).not.toContain('DONE');
  expect(document.body.textContent).not.toContain('Chi');
  await press('Bơ');
  expect(steps).toEqual([['bo'], true]);
  expect(isOpen()).toBe(false);
});

it('keeps the selection until the caller closes the picker, and starts over after that', async () => {
  const onSelectContacts = vi.fn();
  const { ref, press, chosen } = open({ selections: [CHI], dismissOnSubmit: false, onSelectContacts });
  await press('New group');
  expect(chosen()).toBe(1);
  // Chi is selected from the start and this sequence removes her, which leaves Bo and An in the
  // order of the presses.
  await press('Bơ');
  await press('An');
  await press('Chi');
  // Selecting alone doesn't count as an interaction; only submitting does.
  expect(interactTimeOf('an')).toBeUndefined();
  await press('DONE');
  expect(onSelectContacts.mock.calls[0]![0]).toMatchObject([{ id: 'bo' }, { id: 'an' }]);
  expect(interactTimeOf('an')).toBeGreaterThan(0);
  act(() => ref.current!.setLoading(true));
  expect(document.querySelector('[role=progressbar]')).not.toBeNull();
  // The spinner covers the picker without remounting it, so both selections survive.
  expect(chosen()).toBe(2);

  act(() => ref.current!.dismiss());
  await press('New group');
  // Closing also ended the loading state, and the reopened picker is a new instance with only Chi
  // selected.
  expect(document.querySelector('[role=progressbar]')).toBeNull();
  expect(chosen()).toBe(1);
});
