/** Calls back when the size of an element changes, and once at the start. Returns a function that stops it. */
export function observeSizes(elements: readonly (Element | null)[], changed: () => void): () => void {
  if (typeof ResizeObserver === 'undefined') return () => {};
  const observer = new ResizeObserver(changed);
  for (const element of elements) if (element) observer.observe(element);
  return () => observer.disconnect();
}
