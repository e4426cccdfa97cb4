// Stored data can make a start fail, and would do so again at every start. So the app counts failed starts.
const KEY = 'failed-starts';

let hasFailed = false;

function write(count: number): void {
  try {
    localStorage.setItem(KEY, String(count));
  } catch {
    // with blocked storage nothing is restored either
  }
}

/** Returns the number of failed starts in a row. This start counts as failed until `endStart` sees it succeed. */
export function beginStart(): number {
  let failures = 0;
  try {
    failures = Number(localStorage.getItem(KEY)) || 0;
  } catch {
    // see above
  }
  write(failures + 1);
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
  const succeed = () => hasFailed || write(0);
  setTimeout(succeed, TRIAL);
  // the user may leave earlier
  document.addEventListener('visibilitychange', succeed, { once: true });
}
