/*
 * Provides the messages shown when uploading, signing in, joining a room, streaming or posting
 * fails. The texts are complete sentences or phrases without slots, so they can be shown as they
 * are, and a cause that varies needs a key of its own. Only loginFail contains the app name, which
 * is fixed when the module loads.
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Keys that lie close together separate causes the user can act on differently. cdnErrorNoFilePath
 * points to the device, cdnErrorMediaServerFail to the connection, and cdnErrorUploading covers a
 * failure during the transfer. Likewise joinRoomFail suggests trying later, roomIsFull suggests
 * another room, and attendRoomForbidden offers neither, as a retry wouldn't help.
 */
export const commonErrors = stringTable(buildLanguages('en', 'vi', 'km'), {
  cdnErrorUploading: { vi: 'Lỗi trong quá trình upload', en: 'Uploading error', km: 'កំហុសកំឡុងពេលផ្ទុកឡើង' },
  cdnErrorNoFilePath: {
    vi: 'Không tìm thấy file trên thiết bị',
    en: 'File not found on device',
    km: 'រកមិនឃើញឯកសារនៅលើឧបករណ៍',
  },
  cdnErrorMediaServerFail: {
    vi: 'Không kết nối được máy chủ Media',
    en: 'Cannot connect to media server',
    km: 'ភ្ជាប់ទៅម៉ាស៊ីនមេប្រព័ន្ធផ្សព្វផ្សាយមិនបានឡើយ',
  },
  loginFail: {
    vi: `Không thể đăng nhập vào ${REACT_APP_NAME} lúc này. Vui lòng thử lại sau.`,
    en: `Cannot login to ${REACT_APP_NAME} at this time. Please try again later.`,
    km: `មិនអាចចូលបានទេ ${REACT_APP_NAME} នៅពេលនេះ។ សូមព្យាយាមម្តងទៀតនៅពេលក្រោយ។ `,
  },
  errorUploadingAvatar: {
    vi: 'Xảy ra lỗi trong quá trình cập nhật ảnh đại diện',
    en: 'Update avatar fail',
    km: 'មានកំហុសខណៈពេលធ្វើបច្ចុប្បន្នភាពរូបតំណាង',
  },
  errorCreateConversation: {
    vi: 'Xảy ra lỗi khi tạo cuộc trò chuyện',
    en: 'Create conversation error',
    km: 'មានកំហុសខណៈពេលបង្កើតការសន្ទនា',
  },
  joinRoomFail: {
    vi: 'Xảy ra lỗi khi vào phòng chat. Thành thật xin lỗi bạn. Xin vui lòng quay lại sau.',
    en: 'Join room failed. So sorry about that. Please try again later.',
    km: 'មានកំហុសនៅពេលចូលបន្ទប់ជជែក ដោយក្តីគោរពសូមត្រឡប់មកពេលក្រោយ',
  },
  attendRoomForbidden: {
    vi: 'Bạn không được phép tham gia phòng chat này',
    en: 'You are not allowed to join this chat room',
    km: 'អ្នកមិនត្រូវបានអនុញ្ញាតឱ្យចូលរួមក្នុងបន្ទប់ជជែកនេះទេ',
  },
  roomIsFull: {
    vi: 'Phòng chat đã đầy. Bạn vui lòng chọn phòng khác.',
    en: 'Room is full. You should choose another room.',
    km: 'បន្ទប់ជជែកពេញ សូមជ្រើសរើសបន្ទប់ផ្សេងទៀត។',
  },
  livecamError: { vi: 'Livecam bị lỗi', en: 'Livecam failed', km: 'ការផ្សាយ\u200bផ្ទាល់មានកំហុសឆ្គង' },
  uploadMediaFail: {
    vi: 'Có lỗi xảy ra trong lúc đăng ảnh. Bạn vui lòng thử lại sau nhé.',
    en: 'Upload media failed. Please try again later.',
    km: 'ការបញ្ជូនឡើង ប្រព័ន្ធផ្សព្វផ្សាយបរាជ័យ',
  },
  postFeedFail: {
    vi: 'Có lỗi xảy ra trong quá trình đăng bài của bạn. Thử lại lần sau nhé.',
    en: 'Cannot post your feed. Please try again later.',
    km: 'ការប្រកាសមតិព័ត៌មានបរាជ័យ',
  },
});
