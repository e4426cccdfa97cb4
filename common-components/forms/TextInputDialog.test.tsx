/*
 * Drives the dialog through the DOM as a user would: press the child to open it, type into the
 * input, then press a button found by its caption. Each test starts with open, which clears the
 * shared mocks and replaces the content of the body, so neither calls nor elements carry over from
 * the test before.
 */
import { act } from 'react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { setLanguage } from 'zelto-app-base/strings/language';
import { TextInputDialog, type TextInputDialogProps } from './TextInputDialog';

const onGetText = vi.fn();
const onPress = vi.fn();

function open(props: Partial<TextInputDialogProps<string>>) {
  // find locates buttons by their English captions, so the language is set before anything is
  // drawn.
  setLanguage('en');
  vi.clearAllMocks();
  const { container, draw } = newDrawing();
  document.body.replaceChildren(container);
  draw(
    <TextInputDialog data="room" onPress={onPress} onGetText={onGetText} {...props}>
      <Text>Name</Text>
    </TextInputDialog>,
  );
  // Searches anew on each call, because the buttons of the dialog exist only while it is open.
  const find = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('[role=button]')].find(({ textContent }) => textContent === text)!;
  return {
    isIdle: () => find('UPDATE').getAttribute('aria-disabled') === 'true',
    field: () => document.querySelector('input'),
    press: (text: string) => act(async () => find(text).click()),
    type: (text: string) =>
      act(async () => {
        const field = document.querySelector('input')!;
        // React puts its own value setter on the element to track changes. Assigning field.value
        // would go through it, and the input event would then look like no change. The prototype's
        // setter avoids that.
        Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, text);
        field.dispatchEvent(new Event('input', { bubbles: true }));
      }),
  };
}

it('starts with the current text each time, and only changes can be confirmed', async () => {
  const dialog = open({ initText: 'Lan' });
  await dialog.press('Name');
  await dialog.type('Lan A');
  expect(dialog.isIdle()).toBe(false);
  await dialog.type('Lan');
  expect(dialog.isIdle()).toBe(true);
  await dialog.type('nobody');
  await dialog.press('CLOSE');
  expect(onGetText).not.toHaveBeenCalled();
  await dialog.press('Name');
  expect(dialog.field()?.value).toBe('Lan');
  await dialog.type(' Lan Anh ');
  await dialog.press('UPDATE');
  // The surrounding spaces arrive too: the text is not trimmed.
  expect(onGetText).toHaveBeenCalledExactlyOnceWith(' Lan Anh ');
});

it('clearing the field counts as a change even without an initial text', async () => {
  const dialog = open({});
  await dialog.press('Name');
  expect(dialog.isIdle()).toBe(true);
  // The field is already empty, so setting '' straight away would be no change for React. One
  // letter has to come first.
  await dialog.type('L');
  await dialog.type('');
  await dialog.press('UPDATE');
  expect(onGetText).toHaveBeenCalledExactlyOnceWith('');
});

it('reports a press even if editing is disabled', async () => {
  const dialog = open({ disabled: true });
  await dialog.press('Name');
  expect(onPress).toHaveBeenCalledExactlyOnceWith('room');
  expect(dialog.field()).toBeNull();
});
