import { useLayoutEffect, type RefObject } from 'react';
import type { View } from 'react-native';

let lastId = 0;

/**
 * Screen readers can't find a button inside another one. So a view that contains buttons is a group, labelled by its
 * whole content.
 */
function tellRole(touchable: Element): void {
  const isGroup = touchable.querySelector('[data-touchable]:is(button, [tabindex="0"])') !== null;
  touchable.setAttribute('role', isGroup ? 'group' : 'button');
  if (!isGroup || touchable.hasAttribute('aria-label')) return;
  touchable.id ||= `touchable-${(lastId += 1)}`;
  touchable.setAttribute('aria-labelledby', touchable.id);
}

/**
 * Gives a view the role of a button, or of a group if it contains buttons, and updates the view around it. A `role`
 * property would create an element that can't contain buttons.
 */
export function useButtonRole(view: RefObject<View | null>, isButton: boolean, disabled: boolean): void {
  useLayoutEffect(() => {
    const touchable = view.current as unknown as Element;
    if (isButton) tellRole(touchable);
    // screen readers stop at everything with a `tabindex`, even if it has no role
    else if (touchable.matches('[role=presentation][tabindex="-1"]')) touchable.removeAttribute('tabindex');
    // an outer one that isn't mounted yet checks for buttons itself
    const outer = touchable.parentElement?.closest('[data-touchable][role=button]');
    if (outer) tellRole(outer);
  }, [view, isButton, disabled]);
}
