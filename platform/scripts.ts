/** As Chromium, Firefox and Safari say that an `import()` found no way to the script. */
const UNREACHABLE = /dynamically imported module|Importing a module script failed/;

/** Whether a script that is loaded on demand is out of reach, as without a connection. */
export const isUnreachable = (failure: unknown): boolean =>
  failure instanceof TypeError && UNREACHABLE.test(failure.message);

/** Runs where scripts were loaded on demand and failed: it reports their own faults, not those of the connection. */
export function reportFaultyScript(failure: unknown): void {
  if (!isUnreachable(failure)) reportError(failure);
}
