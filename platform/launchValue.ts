/**
 * A parameter of the page's URL, such as "?link=…". It is removed from the URL, so that a reload doesn't use it again.
 */
export function takeLaunchValue(name: string): string | undefined {
  const address = new URL(location.href);
  const value = address.searchParams.get(name);
  if (value === null) return undefined;
  address.searchParams.delete(name);
  history.replaceState(history.state, '', address);
  return value;
}
