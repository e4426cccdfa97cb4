// Settings for tests. Test builds read them from a global variable that tests set before the page's first script runs;
// other builds have none. Each module with settings of its own adds them to this interface.
declare global {
  var phoneTest: PhoneTest | undefined;
  interface PhoneTest {}
  /** Set by the bundler. True only in test builds. */
  const __PHONE_TEST__: boolean;
}

export const phoneTest: PhoneTest | undefined =
  typeof __PHONE_TEST__ !== 'undefined' && __PHONE_TEST__ ? (globalThis.phoneTest ??= {}) : undefined;
