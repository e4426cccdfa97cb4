/*
 * Gathers short labels for starting and rating the app, message and passcode settings, chat cam
 * privacy and account review. Each text is keyed by language code under its entry, and the privacy
 * choices sit one level deeper, under chatCamPrivacy. The app name comes from a constant, read
 * when the module loads.
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Under chatCamPrivacy, noBody is the text for an empty list and hasBody the one for a count: with
 * 3 in place of {0}, the English reads "3 people". A count of zero therefore needs the other key
 * rather than a filled slot. wantToReceiveStrangeMessages is worded as a wish to receive, the
 * reverse of strangerChatNotAllowedEnable in hints, so one flag can't drive both without being
 * inverted.
 */
export const appStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  startZelto: { vi: `Bắt đầu ${REACT_APP_NAME}`, en: `Start ${REACT_APP_NAME}`, km: `ចាប់ផ្តើម${REACT_APP_NAME}` },
  voteZelto: { vi: `Bình chọn ${REACT_APP_NAME}`, en: `Vote ${REACT_APP_NAME}`, km: `បោះឆ្នោត${REACT_APP_NAME}` },
  thanksForVoting: { vi: 'Cảm ơn bạn đã bình chọn', en: 'Thanks for your voting', km: 'សូមអរគុណសម្រាប់ការបោះឆ្នោត' },
  editThenPost: { vi: 'Chỉnh sửa rồi đăng', en: 'Edit then post', km: 'កែប្រែការផ្សព្វផ្សាយ' },
  wantToReceiveStrangeMessages: {
    vi: 'Muốn nhận tin nhắn từ người lạ',
    en: 'Want to receive messages from strangers',
    km: 'ចង់ទទួលបានសារពីមនុស្សចម្លែក',
  },
  whoCanSee: { vi: 'Những ai có thể xem', en: 'Who can see', km: 'អ្នកណាខ្លះដែលអាចមើលឃើញ' },
  enterPasscode: { vi: 'Nhập mật khẩu', en: 'Enter passcode', km: 'បញ្ចូលលេខកូដសម្ងាត់' },
  setupPasscode: { vi: 'Đặt mật khẩu', en: 'Set passcode', km: 'រៀបចំលេខកូដសម្ងាត់' },
  chatCamPrivacy: {
    everyone: { vi: 'Mọi người', en: 'Everyone', km: 'អ្នករាល់គ្នា' },
    askToView: { vi: 'Xin phép xem', en: 'Ask to view', km: 'សួរដើម្បីមើលem' },
    friends: { vi: 'Bạn bè', en: 'Friends', km: 'មិត្តភក្តិ' },
    connect: { vi: 'Người quen', en: 'Acquaitances', km: 'មនុស្សដែលធ្លាប់ស្គាល់' },
    passcode: { vi: 'Có mật khẩu', en: 'Has passcode', km: 'លេខកូដសម្ងាត់' },
    changePasscode: { vi: 'Đổi mật khẩu', en: 'Change passcode', km: 'ផ្លាស់ប្តូរលេខកូដសម្ងាត់' },
    whitelist: { vi: 'Trong danh sách cho phép', en: 'In white list', km: 'បញ្ជីសអនុញ្ញាត' },
    noBody: { vi: 'Chưa có người nào', en: 'No people', km: 'គ្មានមនុស្សណាម្នាក់' },
    hasBody: { vi: '{0} người', en: '{0} people', km: '{0} មានមនុស្ស' },
  },
  reviewAccount: { vi: 'Kiểm duyệt tài khoản', en: 'Review user accounts', km: 'Review user accounts' },
  reReview: { vi: 'Duyệt lại', en: 'Re-review', km: 'Re-review' },
});
