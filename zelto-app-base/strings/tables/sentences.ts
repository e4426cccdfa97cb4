/*
 * Holds sentences and labels for posts, drafts, sharing, reports, refusals, deleted chats, topics
 * and device permissions. A caller chooses the key by outcome, so several entries differ only in
 * the reason they give. conversationIsDeleted, noLongerInRoom and topicIsDeleted, for example,
 * explain three ways a chat can stop being available. Brand names are inserted when the module
 * loads, and nothingFound alone leaves a {0} slot: a search for "cat" gives Nothing found for
 * “cat”, with the quotation marks already in the text.
 */
import { CHATCAM_BRAND_NAME, REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * notAllowed states a lack of rights, refused also allows that the content is gone, and notDone
 * gives no cause and suggests a retry. These three and reportNotSent have no km text.
 * doYouWantDiscardFeedDraft asks the question that discardDraft, keepDraft and continueWriting
 * answer. messageWillHideAt stops before the time and has no slot, so the time has to be placed
 * after it. bookmarked quotes the title “Content history”, which must stay the same as on that
 * screen. denyAllConfirmation asks about deleting everything, whatever its key suggests. The 24
 * hours in thanksForReportBadContent use Khmer digits in km.
 */
export const sentences = stringTable(buildLanguages('vi', 'en', 'km'), {
  errorContent: { vi: 'Lỗi! Không thể hiển thị nội dung', en: 'Error! Cannot display content', km: 'មាតិកាខុស' },
  systemMaitainancing: {
    vi: `Xin lỗi bạn! Hiện tại chúng tôi đang bảo trì hệ thống. Bạn vui lòng quay lại ${REACT_APP_NAME} sau vài phút nữa. Rất mong bạn thông cảm cho chúng tôi vì sự bất tiện này.`,
    en: `The system is now under maintanance. Please back to ${REACT_APP_NAME} in few minutes later. We're so sorry for this inconvinience.`,
    km: `សុំទោសចំពោះភាពរអាក់រអួលពីព្រោះយើងកំពុងជួសជុលប្រព័ន្ធម៉ាស៊ីនមេ ${REACT_APP_NAME} ប្រព័ន្ធម៉ាស៊ីនមេនឹងត្រឡប់មកវិញក្នុងពេលបន្តិចទៀតខាងមុខនេះ`,
  },
  enterFeedTitle: { vi: 'Tiêu đề vop', en: 'Write title', km: 'បញ្ចូលចំណងជើងមតិព័ត៌មាន' },
  enterFeedContent: { vi: 'Nội dung vop', en: 'Write content', km: 'បញ្ចូលមាតិកាព័ត៌មាន' },
  viewFullFeed: { vi: 'Xem toàn bộ vop', en: 'View full feed', km: 'មើលមតិព័ត៌មានពេញ' },
  noInternetConnection: { vi: 'Mất kết nối Internet', en: 'No Internet', km: 'ដាច់ប្រពន្ធ័អ៊ីនធឺណិត' },
  sharedFeedToFriends: {
    vi: 'Đã chia sẻ vop với bạn bè',
    en: 'Shared feed with friends',
    km: 'ចែករំលែកមតិព័ត៌មានទៅមិត្តភក្តិ',
  },
  youAlreadyShareThisPost: {
    vi: 'Bạn đã chia sẻ vop này rồi nên không thể chia sẻ lại lần nữa',
    en: 'Oops! Why you want to share this feed many times?',
    km: 'អ្នកបានចែកចាយប្រកាសនេះរួចហើយ ដូច្នេះអ្នកមិនអាចចែករំលែកម្តង់ទៀតបានឡើយ',
  },
  youCannotShareYourPost: {
    vi: 'Bạn không thể tự chia sẻ vop của chính mình',
    en: 'You can not share your own feed.',
    km: 'អ្នកមិនអាចចែករំលែកការផ្សព្វផ្សាយរបស់អ្នកបានទេ',
  },
  doYouWantDiscardFeedDraft: {
    vi: 'Bạn có muốn hủy bỏ nội dung đang soạn không?',
    en: 'Do you want to discard?',
    km: 'តើអ្នកចង់បោះបង់សេចក្តីព្រាងមតិព័ត៌មាន',
  },
  discardDraft: { vi: 'Xóa nội dung đang soạn', en: 'Discard what I wrote', km: 'លុបអ្វីដែលកំពុងសរសេរ' },
  keepDraft: { vi: 'Giữ lại để soạn sau', en: 'Keep it for later', km: 'រក្សាទុកសម្រាប់ពេលក្រោយ' },
  continueWriting: { vi: 'Soạn tiếp', en: 'Continue writing', km: 'បន្តសរសេរ' },
  bookmarked: {
    vi: 'Đã đánh dấu. Bạn xem lại trong “Nội dung đã xem”.',
    en: 'Bookmarked. Find it again in “Content history”.',
    km: 'បានចំណាំទុក។ អ្នកអាចមើលវាម្តងទៀតក្នុង “មាតិកាដែលបានមើល”។',
  },
  unbookmarked: { vi: 'Đã bỏ đánh dấu.', en: 'No longer bookmarked.', km: 'បានឈប់ចំណាំទុក។' },
  saveAsDraft: { vi: 'Lưu dạng nháp', en: 'Save as draft', km: 'រក្សាទុកជាសេចក្តីព្រាង' },
  messageWillHideAt: { vi: 'Tin nhắn sẽ biến mất lúc', en: 'Message will be disappeared at', km: 'សារនឹងលាក់នៅ' },
  denyAllConfirmation: {
    vi: 'Bạn có muốn xóa tất cả không?',
    en: 'Do you want to delete all?',
    km: 'តើអ្នកចង់លុបទាំងអស់ទេ?',
  },
  thanksForReportBadContent: {
    vi: `Cảm ơn bạn đã báo cáo nội dung xấu cho chúng tôi. ${REACT_APP_NAME} sẽ xem xét lại nội dung bạn vừa yêu cầu trong vòng 24 giờ tới`,
    en: `Thanks for your reporting. ${REACT_APP_NAME} will review the content within 24 hours.`,
    km: `សូមអរគុណចំពោះការរាយការណ៍អំពីមាតិកាមិនល្អមកយើង។ ${REACT_APP_NAME} នឹងពិនិត្យសំណើរបស់អ្នកឡើងវិញក្នុងរយៈពេល ២៤ ម៉ោងទៀត`,
  },
  reportNotSent: {
    vi: 'Không gởi được tố giác của bạn. Bạn vui lòng thử lại sau nhé.',
    en: 'Your report could not be sent. Please try again later.',
  },
  notAllowed: { vi: 'Tài khoản của bạn không được phép làm việc này.', en: 'Your account is not allowed to do this.' },
  refused: {
    vi: 'Nội dung này không còn nữa, hoặc tài khoản của bạn không được phép làm việc này.',
    en: 'This no longer exists, or your account is not allowed to do it.',
  },
  notDone: { vi: 'Không thực hiện được. Bạn vui lòng thử lại sau nhé.', en: 'That could not be done. Please try again later.' },
  nothingFound: {
    vi: 'Không tìm thấy kết quả nào cho “{0}”',
    en: 'Nothing found for “{0}”',
    km: 'រកមិនឃើញលទ្ធផលសម្រាប់ “{0}”',
  },
  turnOnNotifications: { vi: 'Bật thông báo', en: 'Turn on notifications', km: 'បើកការជូនដំណឹង' },
  conversationIsDeleted: {
    vi: 'Nội dung trò chuyện đã bị xóa',
    en: 'Conversation was deleted',
    km: 'ការសន្ទនាត្រូវបានលុបចោល',
  },
  noLongerInRoom: {
    vi: 'Bạn không còn ở trong phòng này',
    en: 'You are no longer in this room',
    km: 'អ្នកមិននៅក្នុងបន្ទប់នេះទៀតទេ',
  },
  topicIsDeleted: {
    vi: 'Chủ đề này đã bị xóa',
    en: 'This topic was deleted',
    km: 'ប្រធានបទនេះត្រូវបានលុប',
  },
  selectTopicColor: { vi: 'Chọn màu cho chủ đề', en: 'Select topic color', km: 'ជ្រើសរើសពណ៌ឱ្យប្រធានបទ' },
  selectTopicReactions: {
    vi: 'Chọn biểu cảm cho chủ đề',
    en: 'Select topic reactions',
    km: 'ជ្រើសរើសប្រតិកម្មប្រធានបទ',
  },
  grantPermissions: { vi: 'Cho phép quyền', en: 'Grant permissions', km: 'ផ្តល់សិទ្ធិ' },
  allowCamera: { vi: 'Bật Camera', en: 'Allow Camera', km: 'បើកកាមេរ៉ា' },
  allowMicrophone: { vi: 'Bật Microphone', en: 'Allow Microphone', km: 'បើកមីក្រូហ្វូន' },
  allowLocation: { vi: 'Bật Vị Trí', en: 'Allow Location', km: 'បើកទីតាំង' },
  chatcamSettings: {
    vi: `Cài đặt ${CHATCAM_BRAND_NAME}`,
    en: `${CHATCAM_BRAND_NAME} settings`,
    km: `ដំឡើង ${CHATCAM_BRAND_NAME}`,
  },
});
