/*
 * Supplies titles and messages for confirmations and error notices, such as leaving the app,
 * blocking or reporting someone, and stopping a broadcast. The older-looking flat rows and the
 * groups are read alike, as in alertStrings.invalidAvatar or alertStrings.abortFeed.title. Groups
 * need not have the same shape: appError has only a title, and createFeedTopic has two texts of
 * its own. stringTable fills the table on loading and again at each change of language.
 */
import { CHATCAM_BRAND_NAME, LIVECAM_BRAND_NAME, REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Khmer may be left out, as in chatcamPublishNotAllowed: with Khmer as the current language and
 * Vietnamese as the primary one, the search goes through km, then vi, and returns the Vietnamese
 * text. Vietnamese and English are required by the type, so a row without one of them does not
 * compile. Each change of language builds new objects for the groups, so a group kept from before,
 * such as a stored alertStrings.reportUser, still holds the old texts; start from alertStrings
 * each time. Renaming a key changes the table's type, so typed callers that use the old key stop
 * compiling.
 */
export const alertStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  exitZeltoTitle: { vi: `Thoát ${REACT_APP_NAME}?`, en: `Exit ${REACT_APP_NAME}?`, km: `ចេញ ${REACT_APP_NAME}?` },
  doYouWantToExitZelto: {
    vi: `Bạn có muốn thoát khỏi ${REACT_APP_NAME} không?`,
    en: `Do you want to exit ${REACT_APP_NAME}?`,
    km: `តើអ្នកចង់ចាកចេញទេ? ${REACT_APP_NAME} ទេ?`,
  },
  invalidAvatar: { vi: 'Ảnh đại diện không hợp lệ', en: 'Invalid avatar', km: 'រូបតំណាងមិនត្រឹមត្រូ' },
  avatarDescription: {
    vi: 'Vui lòng chọn ảnh đại diện thấy rõ gương mặt bạn',
    en: 'Please choose the picture which your face can be easily realized',
    km: 'សូមជ្រើសរើសរូបតំណាងដែលអាចមើលឃើញមុខរបស់អ្នក',
  },
  blockUserTitle: { vi: 'Chặn người này', en: 'Block this person', km: 'រារាំងមនុស្សនេះ' },
  blockUserDescription: {
    vi: 'Sau khi chặn, bạn và người này sẽ không thể thấy nội dung của nhau',
    en: `After blocking, you and this person cannot see each others on ${REACT_APP_NAME}`,
    km: 'បន្ទាប់ពីរារាំងអ្នកនិងមនុស្សនេះនឹងមិនអាចមើលឃើញមាតិកាគ្នាទេ',
  },
  reportContent: {
    title: { vi: 'Gởi tố giác', en: 'Send report', km: 'បញ្ជូនការចោទប្រកាន់' },
    message: {
      vi: 'Bạn muốn tố giác nội dung của người này?',
      en: 'Do you want to report this content?',
      km: 'តើអ្នកចង់បដិសេធមាតិការបស់មនុស្សនេះទេ?',
    },
  },
  reportUser: {
    title: { vi: 'Gởi tố giác', en: 'Send report', km: 'បញ្ជូនការចោទប្រកាន់' },
    message: {
      vi: 'Bạn muốn tố giác tài khoản của người này?',
      en: 'Do you want to report this account?',
      km: 'តើអ្នកចង់បដិសេធមាតិការបស់មនុស្សនេះទេ?',
    },
  },
  abortFeed: {
    title: { vi: 'Hạ nội dung này', en: 'Ban this content', km: 'បន្ទាបមាតិកានេះ' },
    message: {
      vi: 'Bạn có chắc là muốn hạ nội dung này không?',
      en: 'Are you sure to ban this content?',
      km: 'តើអ្នកពិតជាចង់បញ្ចុះមាតិកានេះមែនទេ?',
    },
  },
  invalidToken: {
    title: { vi: 'Phiên đăng nhập hết hạn', en: 'Session expired', km: 'បានផុតកំណត' },
    message: {
      vi: `Bạn cần phải đăng nhập lại để tiếp tục lướt ${REACT_APP_NAME}.`,
      en: `You need re-login to continue surfing ${REACT_APP_NAME}.`,
      km: `អ្នកត្រូវចូលម្តងទៀតដើម្បីបន្តប្រើប្រាស់ ${REACT_APP_NAME}.`,
    },
  },
  createFeedTopic: {
    topicNameIsRequired: {
      vi: 'Cần phải nhập tên của chủ đề',
      en: 'Topic name is required',
      km: 'ឈ្មោះនៃប្រធានបទចាំបាច់ត្រូវបញ្ចូល',
    },
    createTopicError: { vi: 'Lỗi khi tạo chủ đề', en: 'Create topic error', km: 'មានកំហុសពេលបង្កើតប្រធានបទ' },
  },
  matureConfirmation: {
    title: { vi: 'Xác nhận', en: 'Maturation confirm', km: 'បញ្ជាក់' },
    message: {
      vi: `${REACT_APP_NAME} yêu cầu tải khoản người dùng phải từ 18 tuổi trở lên. Bạn đã đủ 18 tuổi chưa?`,
      en: `${REACT_APP_NAME} user account must be over 18. Are you over 18?`,
      km: `${REACT_APP_NAME} តម្រូវការគណនីអ្នកប្រើប្រាស់ត្រូវតែមានអាយុយ៉ាងតិច ១៨ ឆ្នាំ។ តើអ្នកមានអាយុ ១៨ ឆ្នាំហើយឬនៅ?`,
    },
  },
  inviteMemberToChatGroupFail: {
    title: { vi: 'Lỗi thêm thành viên', en: 'Add member failed', km: 'កំហុសក្នុងការបន្ថែមសមាជិក' },
    message: {
      vi: 'Không thể thêm thành viên này vào nhóm',
      en: 'Cannot add member to this group',
      km: 'មិនអាចបន្ថែមសមាជិកនេះទៅក្រុម',
    },
  },
  turnOffRequestedMessages: {
    title: { vi: 'TẮT tin nhắn người lạ?', en: 'Turn OFF requested messages?', km: 'បិទសារសម្រាប់មនុស្សចម្លែក?' },
    message: {
      vi: 'Bạn sẽ không nhận tin nhắn từ người lạ. Có thể mở lại tính năng này trong phần cài đặt',
      en: 'You will not receive any messages from strangers. Can turn on again in settings',
      km: 'អ្នកនឹងមិនទទួលសារពីមនុស្សចម្លែកទេ។ លក្ខណៈពិសេសនេះអាចត្រូវបានបើកម្តងទៀតនៅក្នុងការកំណត់',
    },
  },
  turnOnRequestedMessages: {
    title: { vi: 'BẬT tin nhắn người lạ?', en: 'Turn ON requested messages?', km: 'បើកសារពីមនុស្សចម្លែក?' },
    message: {
      vi: 'Bạn sẽ nhận được tin nhắn từ người lạ',
      en: 'You will receive messages from strangers',
      km: 'អ្នកនឹងទទួលបានសារពីមនុស្សចម្លែក',
    },
  },
  notAllowPost: {
    title: { vi: 'Thông báo', en: 'Inform', km: 'សេចក្តីជូនដំណឹង' },
    message: {
      vi: 'Bạn không được phép đăng bài viết. Vui lòng thử lại sau.',
      en: 'You are not allowed to create new post. Please try again later.',
      km: 'អ្នកមិនត្រូវបានអនុញ្ញាតឱ្យប្រកាសសារទេ។ សូមព្យាយាមម្តងទៀតនៅពេលក្រោយ។',
    },
  },
  notAllowComment: {
    title: { vi: 'Thông báo', en: 'Inform', km: 'សេចក្តីជូនដំណឹងo' },
    message: {
      vi: 'Bạn không được phép bình luận.',
      en: 'You are not allowed to comment.',
      km: 'អ្នកមិនត្រូវបានអនុញ្ញាតឱ្យធ្វើអត្ថាធិប្បាយទេ។',
    },
  },
  appError: {
    title: { vi: 'Xảy ra lỗi', en: 'Oops! Something wrong', km: 'កំហុសមួយបានកើតឡើង' },
  },
  endChatCam: {
    title: {
      vi: `Ngưng phát ${CHATCAM_BRAND_NAME}`,
      en: `Stop ${CHATCAM_BRAND_NAME}`,
      km: `បានបញ្ឈប់ ${CHATCAM_BRAND_NAME}`,
    },
    message: {
      vi: `Bạn có muốn ngưng phát ${CHATCAM_BRAND_NAME} không?`,
      en: `Do you want to stop ${CHATCAM_BRAND_NAME}?`,
      km: `តើអ្នកចង់បញ្ឈប់ការចាក់សារថ្មីទេ ${CHATCAM_BRAND_NAME} ទេ?`,
    },
  },
  deleteAllAcceptedConversations: {
    title: { vi: 'Xóa tất cả', en: 'Delete all', km: 'លុបទាំងអស់' },
    message: {
      vi: 'Bạn có muốn xóa tất cả cuộc trò chuyện?',
      en: 'Do you want to delete all conversations?',
      km: 'តើអ្នកចង់លុបការសន្ទនាទាំងអស់ទេ?',
    },
  },
  recoverRevokedMessage: {
    title: { vi: 'Khôi phục tin nhắn', en: 'Recover message', km: 'រកឃើញសារ' },
    message: {
      vi: 'Bạn có muốn khôi phục lại tin nhắn này không?',
      en: 'Do you want to recover this message?',
      km: 'តើអ្នកចង់ស្តារសារនេះឡើងវិញទេ?',
    },
  },
  chatcamPublishNotAllowed: {
    title: { vi: `Lỗi ${CHATCAM_BRAND_NAME}`, en: `${CHATCAM_BRAND_NAME} error` },
    message: {
      vi: `Tài khoản của bạn chưa được phép sử dụng tính năng ${CHATCAM_BRAND_NAME}`,
      en: `Your account is not allowed to use ${CHATCAM_BRAND_NAME}`,
    },
  },
  livecamPublishNotAllowed: {
    title: { vi: `Lỗi ${LIVECAM_BRAND_NAME}`, en: `${LIVECAM_BRAND_NAME} error` },
    message: {
      vi: `Tài khoản của bạn chưa được phép sử dụng tính năng ${LIVECAM_BRAND_NAME}`,
      en: `Your account is not allowed to use ${LIVECAM_BRAND_NAME}`,
    },
  },
  chatcamIsBroadcasting: {
    title: { vi: 'Lỗi', en: 'Error' },
    message: {
      vi: `Camera đang được sử dụng để phát ${CHATCAM_BRAND_NAME}`,
      en: `Camera is currently using for ${CHATCAM_BRAND_NAME}`,
    },
  },
  livecamIsBroadcasting: {
    title: { vi: 'Lỗi', en: 'Error' },
    message: {
      vi: `Camera đang được sử dụng để phát ${LIVECAM_BRAND_NAME}`,
      en: `Camera is currently using for ${LIVECAM_BRAND_NAME}`,
    },
  },
  banFromAllRooms: {
    title: { vi: 'Cấm phòng chat', en: 'Ban from all rooms', km: 'Ban from all rooms' },
    message: {
      vi: 'Bạn có chắc là muốn CẤM người này vào bất kỳ phòng chat nào?',
      en: 'Are you sure to ban this person from all chat rooms?',
      km: 'Are you sure to ban this person from all chat rooms?',
    },
  },
  banChatForever: {
    title: { vi: 'Cấm chat', en: 'Ban Chat', km: 'Ban Chat' },
    message: {
      vi: 'Bạn có chắc là muốn CẤM người này sử dụng tính năng CHAT?',
      en: 'Are you sure to disable chat feature of this person?',
      km: 'Are you sure to disable chat feature of this person?',
    },
  },
});
