/** Takes down what others have written. */
export const ROLE_DIRECTOR = 'DIRECTOR';
