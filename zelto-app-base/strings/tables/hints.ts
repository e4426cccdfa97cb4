/*
 * Supplies longer guidance: why to sync contacts, turn on notifications or location, complete a
 * profile, rate the app or update it. Some texts come in pairs for two stages of the same matter.
 * syncPhoneContact and turnOnNotifications invite the user, while their PermissionBlock
 * counterparts are for access that is already off and send the user to the device settings. In the
 * same way voteZeltoGoodHint asks for a rating and promiseAfterVoting follows it. The app name is
 * fixed when the module loads, and stillMissing is the one entry with a slot for the caller.
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * The {0} in stillMissing takes what the user has yet to supply: with "photo", the English reads
 * "To go on, still missing: photo". strangerChatNotAllowedEnable describes a blocking mode, so it
 * fits when messages from strangers are refused, not when they are accepted. keepUpdateZelto
 * quotes the caption "Update", which has to match the button beside it.
 * suggestionPhotoOnlyYouCanSee tells the user that nobody else sees the content, so it holds only
 * before posting. noConversation and voteZeltoGoodHint contain \n and need a view that keeps line
 * breaks. turnOnNotifications is a full sentence here but a short label in sentences.
 */
export const hints = stringTable(buildLanguages('vi', 'en', 'km'), {
  featureUnderConstruction: {
    vi: 'Tính năng này đang được xây dựng. Sẽ sớm ra mắt các bạn.',
    en: "This feature under construction. It's coming soon.",
    km: 'លក្ខណៈពិសេសនេះកំពុងសាងសង់ នឹងបង្ហាញខ្លួនឆាប់ៗនេះ។.',
  },
  writeYourCommentAboutThisPost: {
    vi: 'Hãy chia sẻ bình luận của bạn về vop này bằng cách nhập nội dung bên dưới',
    en: 'Write your comment in box below',
    km: 'សូមចែករំលែកយោបល់របស់អ្នកលើចំណងជើងនេះដោយបញ្ចូលខ្លឹមសារខាងក្រោម',
  },
  syncPhoneContact: {
    vi: `Đồng bộ danh bạn để tìm những người bạn thân thiết trên ${REACT_APP_NAME}.`,
    en: `Sync your phone contact to find friends on ${REACT_APP_NAME}.`,
    km: `ធ្វើសមកាលកម្មទំនាក់ទំនងរបស់អ្នកដើម្បីស្វែងរកមិត្តភក្តិជិតស្និទ្ធ ${REACT_APP_NAME}.`,
  },
  syncPhoneContactPermissionBlock: {
    vi: `Chức năng đồng bộ danh bạ chưa được thiết lập. Vui lòng vào mục cài đặt trên thiết bị và cho phép ${REACT_APP_NAME} truy cập danh bạ điện thoại`,
    en: `Sync phone contact is turned off. Please open your device settings and allow ${REACT_APP_NAME} accessing your phone book.`,
    km: `មុខងារធ្វើសមកាលកម្មទំនាក់ទំនងមិនត្រូវបានកំណត់ទេ។ សូមចូលទៅកាន់ផ្នែកការកំណត់នៅលើឧបករណ៍និងអនុញ្ញាត ${REACT_APP_NAME} ចូលប្រើសៀវភៅទូរស័ព្ទ`,
  },
  stillMissing: { vi: 'Để tiếp tục, bạn còn thiếu: {0}', en: 'To go on, still missing: {0}', km: 'ដើម្បីបន្ត អ្នកនៅខ្វះ៖ {0}' },
  turnOnNotifications: {
    vi: `Bật thông báo để luôn nhận được cập nhật từ ${REACT_APP_NAME}.`,
    en: `Turn on notifications to keep update from ${REACT_APP_NAME}.`,
    km: `បើកការជូនដំណឹងដើម្បីទទួលបានបច្ចុប្បន្នភាពពីជានិច្ច ${REACT_APP_NAME}.`,
  },
  notificationPermissionBlock: {
    vi: `Chức năng thông báo đang tắt. Vui lòng vào mục cài đặt trên thiết bị và bật thông báo để nhận những cập nhật nóng nhất từ ${REACT_APP_NAME}.`,
    en: `Notification is off. Please open your device settings and turn notification on to get the most recent activities from ${REACT_APP_NAME}.`,
    km: `មុខងារជូនដំណឹងត្រូវបានបិទ។ សូមចូលទៅកាន់ផ្នែកការកំណត់ឧបករណ៍របស់អ្នកហើយបើកការជូនដំណឹងដើម្បីទទួលបានព័ត៌មានថ្មីៗ ${REACT_APP_NAME}.`,
  },
  loginToWriteComment: {
    vi: 'Đăng nhập để viết bình luận',
    en: 'Login to write comment',
    km: 'ចូលដើម្បីប្រកាសមតិយោបល់',
  },
  turnOnLocationForExploringFriends: {
    vi: 'Bạn cần phải bật định vị trên thiết bị để có thể khám phá những người bạn xung quanh.',
    en: 'You need to turn on location service on your device in order to explore friends around you.',
    km: 'អ្នកត្រូវមានទីតាំងនៅលើឧបករណ៍របស់អ្នកដើម្បីអាចរកឃើញមិត្តភក្តិរបស់អ្នក',
  },
  exploreFriendIntro: {
    vi: `Làm quen với những người bạn thú vị trên ${REACT_APP_NAME}`,
    en: `Find new friends on ${REACT_APP_NAME}`,
    km: `ស្គាល់មិត្តភក្តិគួរឱ្យចាប់អារម្មណ៍ទាំងនេះ ${REACT_APP_NAME}`,
  },
  completeProfileBeforeMakeFriends: {
    vi: 'Bạn cần hoàn tất thông tin cá nhân để kết bạn với người khác',
    en: 'You need to complete your profile before make friends',
    km: 'អ្នកត្រូវបំពេញព័ត៌មានផ្ទាល់ខ្លួនដើម្បីបង្កើតមិត្តភក្តិជាមួយអ្នកដទៃ',
  },
  setupAvatar: { vi: 'Cài đặt ảnh đại diện', en: 'Setup profile picture', km: 'កំណត់រូបភាពតំណាង' },
  setupFullname: { vi: 'Tên gọi của bạn', en: 'How about your name', km: 'ឈ្មោះរបស់អ្នក' },
  setupGender: { vi: 'Giới tính', en: 'Your gender', km: 'ភេទ' },
  setupBirthday: { vi: 'Bạn bao nhiêu tuổi', en: "What's your age", km: 'តើអ្នកអាយុប៉ុន្មានហើយ' },
  noConversation: {
    vi: 'Bạn chưa trò chuyện với ai.\nHãy bắt đầu bằng cách tìm thêm những người bạn mới.',
    en: "No chats yet.\nLet's start conversations by finding some new friends",
    km: 'អអ្នកមិនទាន់បាននិយាយជាមួយនរណាម្នាក់នៅឡើយទេ។  \n ចាប់ផ្តើមដោយការស្វែងរកមិត្តភក្តិថ្មី។',
  },
  noContact: {
    vi: 'Chưa có bạn bè. Hãy đồng bộ danh bạ hoặc tìm thêm bạn mới',
    en: 'No friens. Let sync your contact book or find new friendsl',
    km: 'មិនទាន់មានមិត្តភក្តិនៅឡើយទេ។ ធ្វើសមកាលកម្មទំនាក់ទំនងរបស់អ្នកឬស្វែងរកមិត្តភក្តិថ្មី',
  },
  turnOnNotificatonForChatMessage: {
    vi: `Bật thông báo để nhận tin nhắn khi bạn không mở ${REACT_APP_NAME}`,
    en: 'Turn on notification to get message when you offline',
    km: `បើកការជូនដំណឹងដើម្បីទទួលសារនៅពេលអ្នកមិនបើក ${REACT_APP_NAME}`,
  },
  voteZeltoGoodHint: {
    vi: `Nếu bạn yêu ${REACT_APP_NAME}, hãy đánh giá 5 SAO để chúng tôi có thêm động lực phục vụ bạn tốt hơn.\nCảm ơn bạn thật nhiều!`,
    en: `You love ${REACT_APP_NAME}! Let rate us 5 STARS. We need your supports to serve you better.\nThank you so much!`,
    km: `បើស្រលាញ់ ${REACT_APP_NAME}, សូមអត្រា 5 ផ្កាយ ដូច្នេះយើងមានការលើកទឹកចិត្តបន្ថែមទៀតដើម្បីបម្រើអ្នកឱ្យកាន់តែប្រសើរ។ \n អរគុណច្រើន!`,
  },
  promiseAfterVoting: {
    vi: `Chúng tôi sẽ cố gắng hoàn thiện ${REACT_APP_NAME} từng ngày để mang lại trải nghiệm tốt nhất cho bạn.`,
    en: `We are trying to improve ${REACT_APP_NAME} day by day in order to provide the best services for you.`,
    km: `យើងនឹងព្យាយាមធ្វើឱ្យប្រសើរឡើង ${REACT_APP_NAME} ជារៀងរាល់ថ្ងៃដើម្បីនាំមកនូវបទពិសោធន៍ល្អបំផុតដល់អ្នក`,
  },
  keepPostZeltoFrequently: {
    vi: `Hãy thường xuyên chia sẻ những ảnh đẹp của bạn lên ${REACT_APP_NAME} để được nhiều người làm quen bạn nhé!`,
    en: `Keep posting to ${REACT_APP_NAME} to get more following people!`,
    km: `សូមចែករំលែករូបថតល្អ ៗ របស់អ្នកឱ្យបានទៀងទាត់${REACT_APP_NAME} ដើម្បីឱ្យកាន់តែស្គាល់គ្នាជាមួយអ្នក!`,
  },
  suggestionPhotoOnlyYouCanSee: {
    vi: `Bạn yên tâm là nội dung này hiện tại chỉ mỗi mình bạn thấy. Chúng chỉ được chia sẻ với mọi người sau khi bạn đăng lên ${REACT_APP_NAME}`,
    en: `This content is visible to only you. It has not been posted to ${REACT_APP_NAME}`,
    km: `អ្នកត្រូវបានធានាថាមាតិកានេះបច្ចុប្បន្នអាចប្រើបានសម្រាប់តែអ្នកប៉ុណ្ណោះ។ ពួកគេត្រូវបានចែករំលែកជាមួយមនុស្សគ្រប់គ្នាបន្ទាប់ពីអ្នកប្រកាស${REACT_APP_NAME}`,
  },
  editThenPostExplaination: {
    vi: `Bạn sẽ được kiểm tra lại trước khi đăng lên ${REACT_APP_NAME}`,
    en: 'You will check again before posting',
    km: `អ្នកនឹងត្រូវបានពិនិត្យម្តងទៀតមុនពេលប្រកាស ${REACT_APP_NAME}`,
  },
  changeAvatar: {
    vi: 'Chọn ảnh đại diện rõ mặt sẽ giúp người khác dễ làm quen với bạn',
    en: 'Profile picture with your face will attract others to make friends',
    km: 'រូបភាពទម្រង់មុខរបស់អ្នកនឹងទាក់ទាញអ្នកដទៃឱ្យបង្កើតមិត្តភក្តិជាមួយអ្នក',
  },
  keepUpdateZelto: {
    vi: `Có cập nhật mới cho ${REACT_APP_NAME}. Bấm "Cập Nhật" để bắt đầu.`,
    en: `Found new update for ${REACT_APP_NAME}. Press "Update" to apply.`,
    km: `មានបច្ចុប្បន្នភាពថ្មីៗសម្រាប់o ${REACT_APP_NAME}ធ្វើបច្ចុប្បន្នភាព " ដើម្បីចាប់ផ្តើម`,
  },
  selectTopicToChat: { vi: 'Chọn chủ đề trò chuyện', en: 'Select chat topic', km: 'ជ្រើសរើសប្រធានបទជជែក' },
  strangerChatNotAllowedEnable: {
    vi: 'Bạn đang BẬT chế độ không nhận tin nhắn từ người lạ',
    en: 'You turned ON mode "Not receive message from strangers"',
    km: 'អ្នកកំពុងបើកដើម្បីមិនទទួលសារពីមនុស្សចម្លែក',
  },
  searchOnAppHint: {
    vi: `Nhập tên hoặc nội dung cần tìm kiếm trên ${REACT_APP_NAME}`,
    en: `Enter a few words to search on ${REACT_APP_NAME}`,
    km: `សូមបញ្ចូលពាក្យពីរបីម៉ាត់ដើម្បីស្វែងរកនៅក្នុងអែប ${REACT_APP_NAME}`,
  },
});
