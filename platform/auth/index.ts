import { build } from 'platform/device';
import { randomText } from 'platform/randomText';
import { secureStorage } from 'platform/secureStorage';
import type { PhoneNumberForm } from './openSignInForm';

export type { PhoneNumberForm };

interface PlatformUser {
  isAnonymous: boolean;
  phoneNumber?: string;
  getIdToken(): Promise<string>;
}

const ID_TOKEN = 'id-token';
const PHONE = 'phone:';
const GUEST = 'guest:';

let user: Promise<PlatformUser | undefined> | undefined;
let isAsking = false;

/** The phone itself issues the ID tokens, which contain the phone number as plain text. */
function toUser(idToken: string): PlatformUser {
  const phoneNumber = idToken.startsWith(PHONE) ? idToken.slice(PHONE.length) : undefined;
  return { isAnonymous: phoneNumber === undefined, phoneNumber, getIdToken: async () => idToken };
}

/** Otherwise storage failed, and a guest must not replace the user who may be stored there. */
let isRead = true;

async function readUser(): Promise<PlatformUser | undefined> {
  const idToken = await secureStorage.get(ID_TOKEN).catch(() => void (isRead = false));
  return idToken === undefined ? undefined : toUser(idToken);
}

/** Resolves after the user of an earlier visit has been read. */
function currentUser(): Promise<PlatformUser | undefined> {
  user ??= readUser();
  return user;
}

async function signIn(idToken: string): Promise<PlatformUser> {
  const signedIn = toUser(idToken);
  user = Promise.resolve(signedIn);
  if (isRead || !signedIn.isAnonymous) await secureStorage.set(ID_TOKEN, idToken);
  return signedIn;
}

export const auth = {
  currentUser,

  async signInAnonymously(): Promise<PlatformUser> {
    const current = await currentUser();
    return current?.isAnonymous ? current : signIn(GUEST + randomText());
  },

  async signOut(): Promise<void> {
    user = Promise.resolve(undefined);
    await secureStorage.remove(ID_TOKEN);
  },

  /** Asks for a phone number and the code sent to it. Never calls back if the user closes the form. */
  async signInWithPhoneNumber(form: PhoneNumberForm, callback: (result: { token?: string }) => void): Promise<void> {
    if (!build.SMS_CODE) throw new Error('This build verifies no phone numbers: it has no SMS_CODE');
    if (isAsking) return;
    isAsking = true;
    try {
      const { openSignInForm } = await import('./openSignInForm');
      const phoneNumber = await openSignInForm(form, build.SMS_CODE);
      if (phoneNumber === undefined) return;
      const signedIn = await signIn(PHONE + phoneNumber);
      callback({ token: await signedIn.getIdToken() });
    } finally {
      isAsking = false;
    }
  },
};
