import type { Page } from 'playwright-core';
import { expect } from 'vitest';

/** An element as a screen reader presents it. */
interface Spoken {
  role: string;
  name: string;
  isFocused: boolean;
  element: number;
}

/** Uses a page as screen readers do: finds elements by role and name in the accessibility tree, and presses them by a click. */
export async function startScreenReader(page: Page) {
  const session = await page.context().newCDPSession(page);

  async function listen(): Promise<Spoken[]> {
    const { nodes } = await session.send('Accessibility.getFullAXTree');
    return nodes.flatMap(({ ignored, role, name, properties = [], backendDOMNodeId }) =>
      ignored || !backendDOMNodeId
        ? []
        : {
            role: String(role?.value),
            name: String(name?.value ?? ''),
            isFocused: properties.some((property) => property.name === 'focused' && property.value.value),
            element: backendDOMNodeId,
          },
    );
  }

  // names are in capitals if the style says so
  const isMeant = (spoken: Spoken, role: string, name: string | RegExp) =>
    spoken.role === role &&
    (typeof name === 'string' ? spoken.name.toLowerCase() === name.toLowerCase() : name.test(spoken.name));

  /** Waits until the element exists. */
  async function find(role: string, name: string | RegExp): Promise<Spoken> {
    let found: Spoken | undefined;
    await expect
      .poll(async () => {
        const heard = await listen();
        found = heard.find((spoken) => isMeant(spoken, role, name));
        return found ? 'found' : `${role} "${name}" among ${heard.map((spoken) => `${spoken.role} "${spoken.name}"`).join(', ')}`;
      })
      .toBe('found');
    return found!;
  }

  async function act(role: string, name: string | RegExp, functionDeclaration: string): Promise<void> {
    const { element } = await find(role, name);
    const { object } = await session.send('DOM.resolveNode', { backendNodeId: element });
    await session.send('Runtime.callFunctionOn', { objectId: object.objectId, functionDeclaration });
  }

  return {
    listen,
    find,
    press: (role: string, name: string | RegExp) => act(role, name, 'function () { this.click(); }'),
    async write(name: string | RegExp, text: string) {
      await act('textbox', name, 'function () { this.focus(); }');
      await page.keyboard.insertText(text);
    },
    /** Waits until this element has the focus. */
    async waitForFocus(role: string, name: string | RegExp) {
      await expect
        .poll(async () => (await listen()).filter(({ isFocused }) => isFocused).at(-1))
        .toEqual(expect.objectContaining({ role, name: typeof name === 'string' ? name : expect.stringMatching(name) }));
    },
  };
}
