/*
 * Gives the reasons a live stream can't be watched or broadcast, in Vietnamese and English only.
 * The language list is passed directly instead of through buildLanguages, and no entry has a km
 * text.
 */
import { REACT_APP_NAME } from '../names';
import { stringTable } from '../StringTable';

/**
 * cameraNotAllowed is for a missing permission and points to the phone's settings; cameraNotOpened
 * is for a device that fails to open, perhaps because another app holds it.
 */
export const liveStrings = stringTable(['vi', 'en'], {
  reconnecting: { vi: 'Đang kết nối lại…', en: 'Reconnecting…' },
  streamOver: { vi: 'Buổi phát này đã kết thúc.', en: 'This stream has ended.' },
  noPicture: { vi: 'Hiện chưa nhận được hình từ người phát.', en: 'No picture is coming from the streamer right now.' },
  passcodeNeeded: { vi: 'Bạn cần nhập mật khẩu để xem.', en: 'You need the passcode to watch.' },
  serverNotReached: { vi: 'Không kết nối được máy chủ video.', en: 'The video server can’t be reached.' },
  cameraNotAllowed: {
    vi: `Hãy cho phép ${REACT_APP_NAME} dùng camera và micrô trong phần cài đặt của điện thoại.`,
    en: `Please let ${REACT_APP_NAME} use camera and microphone in the settings of your phone.`,
  },
  cameraNotOpened: {
    vi: 'Không mở được camera hoặc micrô. Có thể một ứng dụng khác đang dùng.',
    en: 'Camera or microphone could not be opened. Another app may be using them.',
  },
  notSupported: { vi: 'Trình duyệt này không phát được video trực tiếp.', en: 'This browser can’t play live video.' },
});
