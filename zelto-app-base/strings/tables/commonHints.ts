/*
 * Collects the hints, placeholders and notices that guide a user through search, comments, chat,
 * contacts and video. Most entries give one string for each language, but chatInputHints gives a
 * list, so its reader has to pick an item before showing it. The app name is inserted when the
 * module loads. Counts are left as {0} for the caller: viewMessageReplies filled with 4 reads
 * "Read 4 replies", and pressConfirmationMoreNTimes filled with 2 reads "Press confirmation 2 more
 * times".
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Both lists in chatInputHints and their Khmer counterpart keep the same order, @ first and #
 * second, so an index means the same hint in each language. The lifetime in
 * messageInConversationHint is written out as 24 hours, in Khmer digits in the km text, so a
 * search for "24" misses one of the places to change. enterPasscode also exists in appStrings with
 * a different Khmer wording, so the two aren't interchangeable. Several entries, among them
 * videoProcessingError, chatcamHint and touchToPlay, have no km text. contactPermissionRequest
 * prepares the user for the system prompt, while contactPermissionExplaination says why access is
 * needed.
 */
export const commonHints = stringTable(buildLanguages('en', 'vi', 'km'), {
  youNeedInstallZeltoFirst: {
    vi: `Bạn cần cài đặt và đăng nhập ${REACT_APP_NAME} trước khi sử dụng`,
    en: `You need to install and login ${REACT_APP_NAME} first`,
    km: `អ្នកត្រូវដំឡើងនិងចូល${REACT_APP_NAME} មុនពេលប្រើ`,
  },
  youNeedLoginFirst: {
    vi: `Bạn cần đăng nhập ${REACT_APP_NAME} trước khi sử dụng`,
    en: `You need to login ${REACT_APP_NAME} first`,
    km: `អ្នកត្រូវចូល ${REACT_APP_NAME} មុនពេលប្រើ`,
  },
  searchFriend: { vi: 'Bạn bè, chat nhóm,...', en: 'Friends, chat groups,...', km: 'មិត្តភក្តិ ជជែកជាក្រុម,' },
  chatInputHints: {
    vi: ['Nhập @ để nhắc đến người nào đó', 'Nhập # để chọn chủ đề'],
    en: ['Type @ to mention someone', 'Type # to select topic'],
    km: ['បញ្ចូល @ ដើម្បីនិយាយពីនរណាម្នាក់', 'បញ្ចូល # ដើម្បីជ្រើសរើសប្រធានបទ'],
  },
  selectReactionHint: {
    vi: 'Chọn biểu cảm để tăng nhiệt cho vop',
    en: 'Select reaction to increase heat of post',
    km: 'ជ្រើសរើសបញ្ចេញមតិដើម្បីបង្កើនកំដៅអោយចំណងជើង',
  },
  noCommentHint: {
    vi: 'Chưa có bình luận. Hãy là người đặt gạch đầu tiên cho vop này.',
    en: 'Be the first comment on this post',
    km: 'មិនទាន់មានយោបល់អ្វីនៅឡើយទេ។ សូមក្លាយជាអ្នកដំបូងដែលកំណត់សម្រាប់ចំណងជើងនេះ។',
  },
  enterNameOrPhoneNumber: {
    vi: 'Nhập tên hoặc số điện thoại',
    en: 'Enter name or number',
    km: 'បញ្ចូលឈ្មោះឬលេខទូរស័ព្ទ',
  },
  contactPermissionRequest: {
    vi: `${REACT_APP_NAME} sẽ yêu cầu bạn cho phép truy cập danh bạ để tìm kiếm những người bạn thân thiết. Bạn nhớ bấm Cho Phép nhé!`,
    en: `${REACT_APP_NAME} will ask you to access phone book in order to find friends. Please select allow!`,
    km: `${REACT_APP_NAME} នឹងស្នើសុំឱ្យអ្នកអនុញ្ញាតឱ្យចូលប្រើទំនាក់ទំនងរបស់អ្នកដើម្បីស្វែងរកមិត្តភក្តិជិតស្និទ្ធ កុំភ្លេចចុចអនុញ្ញាត!`,
  },
  contactPermissionExplaination: {
    vi: `Bạn cần cho phép ${REACT_APP_NAME} truy cập danh bạ điện thoại để tìm kiếm những người bạn thân thiết.`,
    en: `You need to allow ${REACT_APP_NAME} access phone book in order to find friends.`,
    km: `អ្នកត្រូវការការអនុញ្ញាត ${REACT_APP_NAME} ចូលប្រើសៀវភៅទូរស័ព្ទរបស់អ្នកដើម្បីស្វែងរកមិត្តភក្តិជិតស្និទ្ធ។`,
  },
  slideLeftToCancel: { vi: 'Kéo sang trái để hủy', en: 'Slide left to cancel', km: 'អូសទៅឆ្វេងដើម្បីបោះបង់' },
  videoLoadFail: {
    vi: 'Không thể xem video vào lúc này',
    en: 'Cannot load this video',
    km: 'មិនអាចមើលវីដេអូបានទេនៅពេលនេះ',
  },
  videoUnderProcessing: { vi: 'Video đang được xử lý', en: 'Video is processing', km: 'កំពុងដំណើរការវីដេអូ' },
  videoProcessingError: { vi: 'Không thể xử lý Video này', en: 'Cannot process this video' },
  messageInConversationHint: {
    vi: 'Tin nhắn không nằm trong chủ đề sẽ tự động biến mất sau 24 giờ',
    en: 'Non-topic messages will be hidden after 24 hours',
    km: 'សារដែលមិនមានលើប្រធានបទនឹងរលាយបាត់ដោយស្វ័យប្រវត្តិបន្ទាប់ពី ២៤ ម៉ោង',
  },
  messageInTopicConversationHint: {
    vi: 'Tin nhắn trong chủ để sẽ được lưu trữ cho đến khi tin nhắn hoặc chủ đề bị xóa',
    en: 'Messages in topic will be kept untils the topic is deleted',
    km: 'សារក្នុងប្រធានបទនឹងត្រូវទុកក្នុងប័ណ្ណសាររហូតដល់សារឬប្រធានបទត្រូវបានលុបចោល',
  },
  enterTopicTitle: { vi: 'Tên chủ đề', en: 'Enter topic title', km: 'ឈ្មោះប្រធានបទ' },
  loadingComments: { vi: 'Đang tải bình luận', en: 'Loading comments', km: 'កំពុងទាញយកមតិយោបល់' },
  listIsEmpty: { vi: 'Danh sách rỗng', en: 'List is empty', km: 'បញ្ជីទទេ' },
  requestedMessageHint: {
    vi: 'Đây là danh sách tin nhắn từ những người bạn chưa từng tương tác, do vậy có thể chứa nội dung xấu hoặc khiếm nhã. Bạn nên cân nhắc trước khi xem.',
    en: 'This is the requested message list from people that you have not ever interacted with. Therefore it may be impolite or bad contents. Please consider before viewing.',
    km: 'នេះជាបញ្ជីសារពីមនុស្សដែលអ្នកមិនធ្លាប់មានទំនាក់ទំនងជាមួយ ដូច្នេះអាចមានមាតិកាអាក្រក់ឬមិនសមរម្យ។អ្នកគួរតែពិចារណាមុនពេលមើល។',
  },
  cannotSendMessage: { vi: 'Bạn không thể gởi tin nhắn', en: 'You can not use chat', km: 'អ្នកមិនអាចផ្ញើសារបានទេ' },
  needToSendMessageRequest: {
    vi: 'Bạn cần gởi yêu cầu cho phép chat',
    en: 'You need to send request for messaging',
    km: 'អ្នកត្រូវផ្ញើសំណើការជជែក',
  },
  viewMessageReplies: { vi: 'Xem {0} tin trả lời', en: 'Read {0} replies', km: 'មើល {0} ការឆ្លើយតប' },
  viewMoreMessageReplies: {
    vi: 'Xem thêm {0} tin trả lời',
    en: 'Read more {0} replies',
    km: 'មើលការឆ្លើយតប {0} បន្ថែមទៀត',
  },
  writeYourReply: { vi: 'Viết trả lời', en: 'Write your reply', km: 'សរសេរការឆ្លើយតប' },
  touchToViewProfile: { vi: 'Bấm để xem thông tin', en: 'Touch to view profile', km: 'ចុចដើម្បីមើលព័ត៌មាន' },
  discussingInTopic: { vi: 'Đang thảo luận trong chủ đề', en: 'Discussing in topic', km: 'ពិភាក្សាក្នុងប្រធានបទ' },
  enterPasscode: { vi: 'Nhập mật khẩu', en: 'Enter passcode', km: 'បញ្ចូលពាក្យសម្ងាត់' },
  mentionedMessageList: {
    vi: 'Danh sách tin nhắn có đề cập đến bạn',
    en: 'List of messages which mention you',
    km: 'បញ្ជីសារដែលនិយាយអំពីអ្នក',
  },
  contentIsNotAvailable: { vi: 'Không thể hiển thị nội dung', en: 'Content is not available', km: 'មាតិកាមិនមានទេ' },
  chatcamHint: { vi: 'Trò chuyện có hình', en: 'Video chat' },
  livecamHint: { vi: 'Phát trực tiếp', en: 'Broadcast' },
  pressConfirmationMoreNTimes: { vi: 'Bấm xác nhận thêm {0} lần nữa', en: 'Press confirmation {0} more times' },
  touchToPlay: { vi: 'Bấm để xem', en: 'Touch to play' },
  tapToSelect: { vi: 'Bấm để chọn', en: 'Tap to select', km: 'ចុចទីនេះដើម្បីជ្រើសរើស' },
});
