import { createRoot } from 'react-dom/client';
import { build } from 'platform/device';
import { coverPage } from 'platform/dialogs/coverPage';
import { COVERED_HEIGHT } from 'platform/keyboard';
import { SignInForm } from './SignInForm';
import './signInForm.css';

export interface PhoneNumberForm {
  /** What the form starts with: a whole number, or only a calling code as "+84". */
  phoneNumber: string;
  languageCode: string;
}

/** Covers the app with the form; gives the verified number, or nothing when the user left. */
export async function openSignInForm(form: PhoneNumberForm, smsCode: string): Promise<string | undefined> {
  const dialog = document.createElement('dialog');
  dialog.className = 'sign-in';
  dialog.lang = form.languageCode;
  dialog.setAttribute('aria-labelledby', 'sign-in-title');
  dialog.style.setProperty('--primary', build.APP_PRIMARY_COLOR ?? '#007e6d');
  dialog.style.setProperty('--primary-light', build.APP_PRIMARY_LIGHT_COLOR ?? '#d5f3ee');
  dialog.style.setProperty('--primary-dark', build.APP_PRIMARY_DARK_COLOR ?? '#00665a');
  dialog.style.height = `calc(100% - ${COVERED_HEIGHT})`;
  // Opened before it is drawn, or the browser would not give the first field its focus.
  const closed = coverPage(dialog);
  const root = createRoot(dialog);
  let verified: string | undefined;
  root.render(
    <SignInForm
      {...form}
      smsCode={smsCode}
      onClose={() => dialog.close()}
      onVerified={(phoneNumber) => {
        verified = phoneNumber;
        dialog.close();
      }}
    />,
  );
  await closed;
  root.unmount();
  // The focus is back at what was touched before, with a ring around it, since typing counts as the use of a keyboard.
  if (matchMedia('(pointer: coarse)').matches) (document.activeElement as HTMLElement | null)?.blur();
  return verified;
}
