import { createContext } from 'react';

/** Width of the lower right corner that is covered by a button. Controls of tall videos stay beside it. */
export const CoveredCorner = createContext(0);
