import { endpoint, ifSet, wholeBody } from './endpoint';
import { paths } from './paths';
import type { AccessToken } from './request';

export interface AuthResult {
  /** The access token of the new session. */
  token?: string;
  userId?: string;
  /** Whether the service has just created the account. */
  newUser?: boolean;
}

const authenticate = endpoint(
  paths.authenticate,
  (type: 'faa' | 'fpa', idToken: string) => ({ type, idToken: ifSet(idToken) }),
  wholeBody<AuthResult | null>,
);

export const loginAnonymous = (idToken: string) => authenticate(undefined, 'faa', idToken);

/** The token belongs to the current session, which the service links to the account. */
export const loginByPhone = (token: AccessToken, { idToken }: { idToken: string }) => authenticate(token, 'fpa', idToken);
