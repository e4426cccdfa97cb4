/** Calls back when one of the elements gets another size, and once at first. Gives back how to end it. */
export function observeSizes(elements: readonly (Element | null)[], changed: () => void): () => void {
  if (typeof ResizeObserver === 'undefined') return () => {};
  const observer = new ResizeObserver(changed);
  for (const element of elements) if (element) observer.observe(element);
  return () => observer.disconnect();
}
