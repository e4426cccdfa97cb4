/** Properties that mark a view as touchable. */
export const TOUCHABLE = { dataSet: { touchable: '' } };

/** Long presses belong to the touchables: over them the browser opens no menu of its own. */
globalThis.document?.addEventListener('contextmenu', (event) => {
  const isMouse = 'pointerType' in event && event.pointerType === 'mouse';
  if (!isMouse && event.target instanceof Element && event.target.closest('[data-touchable]')) event.preventDefault();
});
