import { alert } from './dialogs';

interface HelpTexts {
  title: string;
  /** Where to find the settings if the page is open in the browser. */
  inBrowser: string;
  /** Where to find them if the page was added to the home screen. */
  onHomeScreen: string;
  close: string;
}

const english: HelpTexts = {
  title: 'App permissions',
  inBrowser: 'Tap the icon beside the page’s address, open the permissions or settings of the site, and allow what you need.',
  onHomeScreen: 'Open the settings of your phone, choose this app there, and allow what you need.',
  close: 'Close',
};

const vietnamese: HelpTexts = {
  title: 'Quyền của ứng dụng',
  inBrowser: 'Chạm vào biểu tượng cạnh địa chỉ trang, mở phần quyền hoặc cài đặt của trang rồi cho phép điều bạn cần.',
  onHomeScreen: 'Mở phần Cài đặt của điện thoại, chọn ứng dụng này rồi cho phép điều bạn cần.',
  close: 'Đóng',
};

const khmer: HelpTexts = {
  title: 'ការអនុញ្ញាតរបស់កម្មវិធី',
  inBrowser: 'ចុចរូបតំណាងក្បែរអាសយដ្ឋានទំព័រ បើកការអនុញ្ញាត ឬការកំណត់របស់គេហទំព័រ រួចអនុញ្ញាតអ្វីដែលអ្នកត្រូវការ។',
  onHomeScreen: 'បើកការកំណត់របស់ទូរស័ព្ទ ជ្រើសរើសកម្មវិធីនេះ រួចអនុញ្ញាតអ្វីដែលអ្នកត្រូវការ។',
  close: 'បិទ',
};

const texts = new Map([
  ['vi', vietnamese],
  ['km', khmer],
]);

/** A page can't open the settings of the phone or the browser, so this tells the user where they are. */
export function showWayToSettings(): void {
  const { title, inBrowser, onHomeScreen, close } = texts.get(document.documentElement.lang) ?? english;
  const message = matchMedia('(display-mode: standalone)').matches ? onHomeScreen : inBrowser;
  alert({ title, message, buttons: [{ text: close }], cancelable: true });
}
