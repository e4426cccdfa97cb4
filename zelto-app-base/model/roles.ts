/** Takes down what others have written. */
export const ROLE_DIRECTOR = 'DIRECTOR';
/** Judges new accounts. */
export const ROLE_REVIEWER = 'REVIEWER';
