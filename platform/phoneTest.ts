// Switches for tests. A test build reads them from one global, which a test fills in before the page's first script runs;
// in every other build there is none. A module with switches of its own adds them to the interface beside its code.
declare global {
  var phoneTest: PhoneTest | undefined;
  interface PhoneTest {}
  /** Set by the bundler: true in test builds only. */
  const __PHONE_TEST__: boolean;
}

export const phoneTest: PhoneTest | undefined =
  typeof __PHONE_TEST__ !== 'undefined' && __PHONE_TEST__ ? (globalThis.phoneTest ??= {}) : undefined;
