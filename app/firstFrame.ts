// Lets the browser draw the page before the other scripts use the processor. Hidden pages draw no frames, so the wait
// is limited, in ms.
const LONGEST_WAIT = 100;
await new Promise<void>((resolve) => {
  requestAnimationFrame(() => setTimeout(resolve));
  setTimeout(resolve, LONGEST_WAIT);
});

export {};
