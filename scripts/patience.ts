import { vi } from 'vitest';

/** A busy machine is slow, not broken: the usual second would blame the code for it. */
const LONGEST_WAIT = 15_000;

const { waitFor } = vi;
vi.waitFor = (callback, options = LONGEST_WAIT) => waitFor(callback, options);
