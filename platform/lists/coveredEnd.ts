import { createContext } from 'react';

/** How much of the lower end of the lists inside is covered by what floats over them. They end above it. */
export const CoveredEnd = createContext(0);
