/**
 * A value that the page was opened with, as in "?link=…". It leaves the page's address when it is taken, so that a
 * reload doesn't act on it again.
 */
export function takeLaunchValue(name: string): string | undefined {
  const address = new URL(location.href);
  const value = address.searchParams.get(name);
  if (value === null) return undefined;
  address.searchParams.delete(name);
  history.replaceState(history.state, '', address);
  return value;
}
