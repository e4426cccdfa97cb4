/** May remove other people's content. */
export const ROLE_DIRECTOR = 'DIRECTOR';
/** Reviews new accounts. */
export const ROLE_REVIEWER = 'REVIEWER';
