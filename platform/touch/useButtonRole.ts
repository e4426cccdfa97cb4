import { useLayoutEffect, type RefObject } from 'react';
import type { View } from 'react-native';

let lastId = 0;

/** Screen readers find no button within a button: one that holds others is a group, called by all that is in it. */
function tellRole(touchable: Element): void {
  const isGroup = touchable.querySelector('[data-touchable]:is(button, [tabindex="0"])') !== null;
  touchable.setAttribute('role', isGroup ? 'group' : 'button');
  if (!isGroup || touchable.hasAttribute('aria-label')) return;
  touchable.id ||= `touchable-${(lastId += 1)}`;
  touchable.setAttribute('aria-labelledby', touchable.id);
}

/**
 * Makes a button of a view, or a group if it holds others, and a group of the one around it. The role as a property would
 * choose an element that may hold no buttons.
 */
export function useButtonRole(view: RefObject<View | null>, isButton: boolean, disabled: boolean): void {
  useLayoutEffect(() => {
    const touchable = view.current as unknown as Element;
    if (isButton) tellRole(touchable);
    // one further out that isn't there yet looks for its buttons by itself
    const outer = touchable.parentElement?.closest('[data-touchable][role=button]');
    if (outer) tellRole(outer);
  }, [view, isButton, disabled]);
}
