/**
 * Holds the wording of the sign-in form in Vietnamese, English and Khmer. The shared type makes
 * the compiler reject a language that lacks a text. Each table names its own code, which the
 * lookup compares exactly: "vi" finds Vietnamese, while "vi-VN" gets English like every other
 * unmatched code.
 */
export interface SignInTexts {
  language: string;
  close: string;
  next: string;
  enterNumber: string;
  numberHint: string;
  country: string;
  phoneNumber: string;
  wrongNumber: string;
  enterCode: string;
  codeSentTo(phoneNumber: string): string;
  code: string;
  wrongCode: string;
  changeNumber: string;
}

const vietnamese: SignInTexts = {
  language: 'vi',
  close: 'Đóng',
  next: 'Tiếp tục',
  enterNumber: 'Số điện thoại của bạn',
  numberHint: 'Mã xác minh sẽ được gửi đến số này qua tin nhắn.',
  country: 'Quốc gia',
  phoneNumber: 'Số điện thoại',
  wrongNumber: 'Số di động này chưa đúng. Hãy kiểm tra lại.',
  enterCode: 'Nhập mã xác minh',
  // A function, because each language puts the number at its own place in the sentence.
  codeSentTo: (phoneNumber) => `Mã đã được gửi đến ${phoneNumber}.`,
  code: 'Mã xác minh',
  wrongCode: 'Mã không đúng. Hãy thử lại.',
  changeNumber: 'Đổi số điện thoại',
};

const english: SignInTexts = {
  language: 'en',
  close: 'Close',
  next: 'Continue',
  enterNumber: 'Your phone number',
  numberHint: 'We will text a verification code to this number.',
  country: 'Country',
  phoneNumber: 'Phone number',
  wrongNumber: 'This mobile number isn’t right. Please check it.',
  enterCode: 'Enter the code',
  // "It" is the code named in `enterCode`, so this sentence needs that title before it.
  codeSentTo: (phoneNumber) => `We sent it to ${phoneNumber}.`,
  code: 'Verification code',
  wrongCode: 'That code is wrong. Please try again.',
  changeNumber: 'Change phone number',
};

const khmer: SignInTexts = {
  language: 'km',
  close: 'បិទ',
  next: 'បន្ត',
  enterNumber: 'លេខទូរស័ព្ទរបស់អ្នក',
  numberHint: 'យើងនឹងផ្ញើលេខកូដផ្ទៀងផ្ទាត់ទៅលេខនេះតាមសារ។',
  country: 'ប្រទេស',
  phoneNumber: 'លេខទូរស័ព្ទ',
  wrongNumber: 'លេខទូរស័ព្ទចល័តនេះមិនត្រឹមត្រូវទេ។ សូមពិនិត្យម្តងទៀត។',
  enterCode: 'បញ្ចូលលេខកូដ',
  codeSentTo: (phoneNumber) => `យើងបានផ្ញើវាទៅ ${phoneNumber}។`,
  code: 'លេខកូដផ្ទៀងផ្ទាត់',
  wrongCode: 'លេខកូដមិនត្រឹមត្រូវទេ។ សូមព្យាយាមម្តងទៀត។',
  changeNumber: 'ប្តូរលេខទូរស័ព្ទ',
};

/**
 * English is not in the searched list: "en" finds nothing there and gets its texts through the
 * fallback.
 */
export const getTexts = (languageCode: string): SignInTexts =>
  [vietnamese, khmer].find(({ language }) => language === languageCode) ?? english;
