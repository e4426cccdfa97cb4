import { createRoot } from 'react-dom/client';
import { build } from 'platform/device';
import { COVERED_HEIGHT } from 'platform/keyboard';
import { answerBack, onDialogBack } from 'platform/navigation/back';
import { SignInForm } from './SignInForm';
import './signInForm.css';

export interface PhoneNumberForm {
  /** What the form starts with: a whole number, or only a calling code as "+84". */
  phoneNumber: string;
  languageCode: string;
}

/** Covers the app with the form; gives the verified number, or nothing when the user left. */
export function openSignInForm(form: PhoneNumberForm, smsCode: string): Promise<string | undefined> {
  const dialog = document.createElement('dialog');
  dialog.className = 'sign-in';
  dialog.lang = form.languageCode;
  dialog.setAttribute('aria-labelledby', 'sign-in-title');
  dialog.style.setProperty('--primary', build.APP_PRIMARY_COLOR ?? '#007e6d');
  dialog.style.setProperty('--primary-light', build.APP_PRIMARY_LIGHT_COLOR ?? '#d5f3ee');
  dialog.style.setProperty('--primary-dark', build.APP_PRIMARY_DARK_COLOR ?? '#00665a');
  document.body.append(dialog);
  const root = createRoot(dialog);
  const back = onDialogBack(() => {
    dialog.close();
    return true;
  });
  dialog.style.height = `calc(100% - ${COVERED_HEIGHT})`;
  dialog.addEventListener('cancel', (event) => {
    event.preventDefault();
    answerBack();
  });
  // Opened before it is drawn, or the browser would not give the first field its focus.
  dialog.showModal();
  return new Promise((resolve) => {
    let verified: string | undefined;
    dialog.addEventListener('close', () => {
      back.remove();
      root.unmount();
      dialog.remove();
      // The focus is back at what was touched before, with a ring around it, since typing counts as the use of a keyboard.
      if (matchMedia('(pointer: coarse)').matches) (document.activeElement as HTMLElement | null)?.blur();
      resolve(verified);
    });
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
  });
}
