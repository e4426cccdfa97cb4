// Stored data can make a start fail, and would do so again at every start. So the app counts failed starts.
const KEY = 'failed-starts';

/** How long users wait for the first screen before leaving means that the start has failed, in ms. */
const PATIENCE = 5000;

let hasFailed = false;
let hasAppeared = false;

function write(count: number): void {
  try {
    localStorage.setItem(KEY, String(count));
  } catch {
    // with blocked storage nothing is restored either
  }
}

/**
 * Returns the number of failed starts in a row. This start counts as failed until `endStart` sees it succeed, unless the
 * user leaves right away.
 */
export function beginStart(): number {
  let failures = 0;
  try {
    failures = Number(localStorage.getItem(KEY)) || 0;
  } catch {
    // see above
  }
  write(failures + 1);
  const leaveEarly = () => hasAppeared || performance.now() > PATIENCE || write(failures);
  document.addEventListener('visibilitychange', leaveEarly, { once: true });
  return failures;
}

/** Called if a screen can't be drawn, perhaps because of stored data. The others work, so this counts as one failure only. */
export function failStart(): void {
  hasFailed = true;
  write(1);
}

/** How long the page must still respond after its first screen has appeared, in ms. */
const TRIAL = 5000;

/** Called when the first screen has appeared. */
export function endStart(): void {
  hasAppeared = true;
  const succeed = () => hasFailed || write(0);
  setTimeout(succeed, TRIAL);
  // the user may leave earlier
  document.addEventListener('visibilitychange', succeed, { once: true });
}
