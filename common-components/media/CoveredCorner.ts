import { createContext } from 'react';

/** How much of the lower right corner of tall videos is covered, from the side: their controls stand beside that. */
export const CoveredCorner = createContext(0);
