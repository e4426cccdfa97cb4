// The build can put the English texts of all tables here: see app/languages.ts.
export {};
