import { createRoot } from 'react-dom/client';
import { build } from 'platform/device';
import { coverPage } from 'platform/dialogs/coverPage';
import { COVERED_HEIGHT } from 'platform/keyboard';
import { SignInForm } from './SignInForm';
import './signInForm.css';

export interface PhoneNumberForm {
  /** The initial value: a complete number, or only a calling code such as "+84". */
  phoneNumber: string;
  languageCode: string;
}

/** Shows the form above the app. Resolves to the verified number, or to undefined if the user closed it. */
export async function openSignInForm(form: PhoneNumberForm, smsCode: string): Promise<string | undefined> {
  const dialog = document.createElement('dialog');
  dialog.className = 'sign-in';
  dialog.lang = form.languageCode;
  dialog.setAttribute('aria-labelledby', 'sign-in-title');
  dialog.style.setProperty('--primary', build.APP_PRIMARY_COLOR ?? '#007e6d');
  dialog.style.setProperty('--primary-light', build.APP_PRIMARY_LIGHT_COLOR ?? '#d5f3ee');
  dialog.style.setProperty('--primary-dark', build.APP_PRIMARY_DARK_COLOR ?? '#00665a');
  dialog.style.height = `calc(100% - ${COVERED_HEIGHT})`;
  // open it before rendering, otherwise the browser doesn't focus the first field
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
  // the focus returns to the element that was touched before, with a focus ring since typing counts as keyboard use
  if (matchMedia('(pointer: coarse)').matches) (document.activeElement as HTMLElement | null)?.blur();
  return verified;
}
