/** The modules in these folders have no side effects, so unused ones can be left out. */
export const WITHOUT_EFFECTS = /\/(?:platform\/(?:lists|touch|audio|draggable|images)|zelto-app-base\/strings)\//;

/** The page, its entry, and a module that is imported on demand, but at every start. */
const STARTS = /\/(?:app\/index\.html|app\/index\.ts|zelto-app-base\/people\/operations\.ts)$/;

/**
 * Everything that the first load needs goes into a single file, since loading a hundred small ones would take longer. The
 * bundler adds what these modules import. Modules that several screens use go into a second file for the same reason: a
 * chat would need 82 files otherwise. The bundler splits all others.
 */
export const FILES = [
  { name: 'first', test: STARTS },
  { name: 'shared', minShareCount: 4 },
];
