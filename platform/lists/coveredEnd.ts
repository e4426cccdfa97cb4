import { createContext } from 'react';

/** Height of the floating button or other element that covers the bottom of the lists inside. They end above it. */
export const CoveredEnd = createContext(0);
