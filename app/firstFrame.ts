// What the page shows by itself is drawn before the scripts that follow take the processor for themselves. A page that is
// out of sight draws no frames.
const LONGEST_WAIT = 100;
await new Promise<void>((resolve) => {
  requestAnimationFrame(() => setTimeout(resolve));
  setTimeout(resolve, LONGEST_WAIT);
});

export {};
