/*
 * Shows a sign-in form in two steps: a phone number, then the code from a text message.
 * `SignInForm` holds the chosen number, and whether it is set decides which step is shown.
 * `NumberStep` passes on a parsed number, `CodeStep` compares the typed digits with `smsCode`, and
 * a match calls `onVerified` with the number in international form. Going back clears the number
 * but keeps it as the starting text of the first step.
 */
import {
  AsYouType,
  getCountries,
  getCountryCallingCode,
  parsePhoneNumberFromString,
  type CountryCode,
  type PhoneNumber,
} from 'libphonenumber-js/max';
import { onDialogBack } from 'platform/navigation/back';
import { useEffect, useEffectEvent, useId, useMemo, useRef, useState, type FormEvent } from 'react';
import { getTexts, type SignInTexts } from './texts';

interface SignInFormProps {
  /**
   * May be just a calling code: "+84" selects the country and leaves the field empty.
   */
  phoneNumber: string;
  languageCode: string;
  /**
   * Its length also sets how many digit boxes are shown and when a typed code counts as whole.
   */
  smsCode: string;
  onVerified(phoneNumber: string): void;
  onClose(): void;
}

const callingCodeOf = (country: CountryCode) => `+${getCountryCallingCode(country)}`;

/**
 * Splits a number into the country and the part shown in the field. If the digits don't settle the
 * country, as when several share a calling code, the first one listed with that code is taken.
 * Without a calling code the result is VN, so an empty text gives VN and an empty field.
 */
function readStart(phoneNumber: string): { country: CountryCode; national: string } {
  const typed = new AsYouType();
  typed.input(phoneNumber);
  const callingCode = typed.getCallingCode();
  const country = typed.getCountry() ?? getCountries().find((each) => getCountryCallingCode(each) === callingCode) ?? 'VN';
  return { country, national: new AsYouType(country).input(typed.getNumber()?.nationalNumber ?? '') };
}

/**
 * Names and sorts the countries by the rules of the given language, since the order of letters
 * differs between languages. In English, one label is "Vietnam (+84)".
 */
function listCountries(languageCode: string): { country: CountryCode; label: string }[] {
  const names = new Intl.DisplayNames([languageCode], { type: 'region' });
  return getCountries()
    .map((country) => ({ country, label: `${names.of(country)} (${callingCodeOf(country)})` }))
    .sort((one, other) => one.label.localeCompare(other.label, languageCode));
}

/** Types of phone numbers that can't receive text messages. */
const SILENT_NUMBERS = new Set<unknown>(['FIXED_LINE', 'PREMIUM_RATE', 'SHARED_COST', 'TOLL_FREE', 'UAN', 'VOICEMAIL']);

/** The picture of a phone or of a message. */
function StepIcon({ path }: { path: string }) {
  return (
    <svg className="sign-in-icon" aria-hidden viewBox="-12 -12 48 48">
      <path d={path} />
    </svg>
  );
}

const PHONE_ICON =
  'M8.5 2h7A2.5 2.5 0 0 1 18 4.5v15a2.5 2.5 0 0 1-2.5 2.5h-7A2.5 2.5 0 0 1 6 19.5v-15A2.5 2.5 0 0 1 8.5 2ZM11 18.5h2';
const MESSAGE_ICON =
  'M5.5 4h13A2.5 2.5 0 0 1 21 6.5v8a2.5 2.5 0 0 1-2.5 2.5H12l-5 4v-4H5.5A2.5 2.5 0 0 1 3 14.5v-8A2.5 2.5 0 0 1 5.5 4ZM8 10.5h0M12 10.5h0M16 10.5h0';

interface NumberStepProps extends Pick<SignInFormProps, 'phoneNumber'> {
  texts: SignInTexts;
  /**
   * Called only with a valid number whose type isn't in `SILENT_NUMBERS`.
   */
  onNumber(number: PhoneNumber): void;
}

function NumberStep({ phoneNumber, texts, onNumber }: NumberStepProps) {
  // `start` only gives the first values of the state below. A later number takes effect because
  // this step is mounted anew when the user returns from the code.
  const start = useMemo(() => readStart(phoneNumber), [phoneNumber]);
  const countries = useMemo(() => listCountries(texts.language), [texts]);
  const [country, setCountry] = useState(start.country);
  const [national, setNational] = useState(start.national);
  const [isWrong, setWrong] = useState(false);
  const field = useRef<HTMLInputElement>(null);
  const errorId = useId();

  function change({ value, selectionStart }: HTMLInputElement, isAdded: boolean): void {
    setWrong(false);
    // No country is passed, so only text with a calling code can match here. A pasted
    // "+84900000001" would select VN and leave the national part in the field, while an unfinished
    // "+849" stays as typed.
    const international = parsePhoneNumberFromString(value);
    if (international?.isValid()) {
      const typed = readStart(international.number);
      setCountry(typed.country);
      setNational(typed.national);
      return;
    }
    // digits are grouped only while typing at the end; elsewhere the cursor would jump
    const isGrouped = isAdded && selectionStart === value.length;
    setNational(isGrouped ? new AsYouType(country).input(value) : value);
  }

  // Keeps the typed digits as they are; `submit` reads them again with the new country.
  function changeCountry(code: string): void {
    setCountry(code as CountryCode);
    setWrong(false);
  }

  function submit(event: FormEvent): void {
    event.preventDefault();
    // Reads the text with or without the leading zero: for VN, "0900000001" and "900000001" both
    // become +84900000001. A number typed with its own calling code overrides the selected
    // country.
    const number = parsePhoneNumberFromString(national, country);
    // `getType` needs the full number data of `libphonenumber-js/max`. Where mobile and fixed
    // numbers look alike, it gives FIXED_LINE_OR_MOBILE, and it gives undefined for an unknown
    // type. Neither is in the set, so both are accepted.
    if (number?.isValid() && !SILENT_NUMBERS.has(number.getType())) return onNumber(number);
    setWrong(true);
    field.current?.focus();
  }

  return (
    <form className="sign-in-step" noValidate onSubmit={submit}>
      <StepIcon path={PHONE_ICON} />
      <h1 id="sign-in-title">{texts.enterNumber}</h1>
      <p>{texts.numberHint}</p>
      <div className="sign-in-number" data-wrong={isWrong || undefined}>
        <label className="sign-in-country">
          <span aria-hidden>{callingCodeOf(country)}</span>
          <svg aria-hidden viewBox="0 0 12 12">
            <path d="M2.5 4.5 6 8l3.5-3.5" />
          </svg>
          <select aria-label={texts.country} value={country} onChange={(event) => changeCountry(event.target.value)}>
            {countries.map((each) => (
              <option key={each.country} value={each.country}>
                {each.label}
              </option>
            ))}
          </select>
        </label>
        <input
          ref={field}
          type="tel"
          autoComplete="tel-national"
          autoFocus
          aria-label={texts.phoneNumber}
          aria-invalid={isWrong}
          aria-describedby={errorId}
          placeholder={texts.phoneNumber}
          value={national}
          onChange={({ target, nativeEvent }) => {
            // a keyboard that is still composing digits inserts them again if the text changes
            if ((nativeEvent as InputEvent).isComposing) setNational(target.value);
            else change(target, target.value.length > national.length);
          }}
          onCompositionEnd={({ currentTarget }) => change(currentTarget, true)}
        />
      </div>
      <div id={errorId} className="sign-in-error" role="alert">
        {isWrong && texts.wrongNumber}
      </div>
      <button className="sign-in-submit" disabled={!national.trim()}>
        {texts.next}
      </button>
    </form>
  );
}

/**
 * Keeps the phone number on one line within the sentence that shows it.
 */
const NO_BREAK_SPACE = '\u00a0';

interface CodeStepProps {
  smsCode: string;
  texts: SignInTexts;
  number: PhoneNumber;
  onRightCode(): void;
  onChangeNumber(): void;
}

function CodeStep({ smsCode, texts, number, onRightCode, onChangeNumber }: CodeStepProps) {
  const [code, setCode] = useState('');
  const [isWrong, setWrong] = useState(false);
  const errorId = useId();

  // The handler is registered once, when the step appears, and an effect event lets it still call
  // the newest `onChangeNumber`.
  const goBack = useEffectEvent(() => {
    onChangeNumber();
    return true;
  });
  // The result of `onDialogBack` is returned as the cleanup of the effect, so it must stay a
  // function that React can call when the step goes away.
  useEffect(() => onDialogBack(() => goBack()), []);

  function change(text: string): void {
    // a pasted code is added after the existing digits
    const digits = text.replace(/\D/g, '').slice(-smsCode.length);
    const isWhole = digits.length === smsCode.length;
    if (digits === smsCode) onRightCode();
    // After a wrong code of full length, the field is emptied for a new try and the error appears.
    // The next digit makes a shorter text, which hides the error again.
    setCode(isWhole ? '' : digits);
    setWrong(isWhole);
  }

  return (
    <form className="sign-in-step" noValidate onSubmit={(event) => event.preventDefault()}>
      <StepIcon path={MESSAGE_ICON} />
      <h1 id="sign-in-title">{texts.enterCode}</h1>
      <p>{texts.codeSentTo(number.formatInternational().replaceAll(' ', NO_BREAK_SPACE))}</p>
      <div className="sign-in-code" data-wrong={isWrong || undefined}>
        {Array.from({ length: smsCode.length }, (_, index) => (
          <span key={index} aria-hidden data-next={index === code.length || undefined}>
            {code[index]}
          </span>
        ))}
        <input
          inputMode="numeric"
          autoComplete="one-time-code"
          autoFocus
          aria-label={texts.code}
          aria-invalid={isWrong}
          aria-describedby={errorId}
          value={code}
          // keeps the invisible cursor at the end, since a touch would move it
          onSelect={({ currentTarget: field }) => field.setSelectionRange(field.value.length, field.value.length)}
          onChange={(event) => change(event.target.value)}
        />
      </div>
      <div id={errorId} className="sign-in-error" role="alert">
        {isWrong && texts.wrongCode}
      </div>
      <button type="button" className="sign-in-link" onClick={onChangeNumber}>
        {texts.changeNumber}
      </button>
    </form>
  );
}

export function SignInForm({ phoneNumber, languageCode, smsCode, onVerified, onClose }: SignInFormProps) {
  const texts = getTexts(languageCode);
  const [start, setStart] = useState(phoneNumber);
  const [number, setNumber] = useState<PhoneNumber>();

  function changeNumber(): void {
    // Starts the number step with the number just entered, so that a typing mistake can be
    // corrected without typing everything again.
    setStart(number?.number ?? phoneNumber);
    setNumber(undefined);
  }

  return (
    <>
      <header>
        <button type="button" aria-label={texts.close} onClick={onClose}>
          <svg aria-hidden viewBox="0 0 24 24">
            <path d="m6 6 12 12M18 6 6 18" />
          </svg>
        </button>
      </header>
      {number ? (
        <CodeStep
          smsCode={smsCode}
          texts={texts}
          number={number}
          onRightCode={() => onVerified(number.number)}
          onChangeNumber={changeNumber}
        />
      ) : (
        <NumberStep phoneNumber={start} texts={texts} onNumber={setNumber} />
      )}
    </>
  );
}
