import { vi } from 'vitest';

/** In ms. On a busy machine, the default of one second would often be too short. */
const LONGEST_WAIT = 15_000;

const { waitFor } = vi;
vi.waitFor = (callback, options = LONGEST_WAIT) => waitFor(callback, options);
