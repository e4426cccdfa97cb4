/*
 * Holds the texts of guides, permission requests and the chat room rules in Vietnamese, English
 * and Khmer. The table is a tree: inner objects group the texts of one guide, and an object with
 * the language codes as keys is a single text. Texts that mention the app or its camera feature
 * take the names from constants, which are inserted once, when the module is loaded. Nothing here
 * decides when a guide appears; whether it is finished is kept in the tutorial state under
 * separate names.
 */
import { CHATCAM_BRAND_NAME, REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Texts lie at different depths: openSettings is a text itself, while
 * coupleFriendTutorial.filterButton.title is three keys down, so moving a text changes the path
 * its readers use. Many guides pair a title with a message, but others have keys of their own,
 * such as afterTurnOn or confirmMessage. The languages are worded separately and need not match
 * literally: one may insert the app's name where another leaves it out, as in aroundButton. In the
 * messages about creating topics, each "\n- " starts a new list item inside one string, so keep
 * the same items in each language.
 */
export const tutorials = stringTable(buildLanguages('vi', 'en', 'km'), {
  swipeToOtherCards: {
    content: {
      vi: 'Vuốt qua trái - phải để xem các vop khác.',
      en: 'Swipe left - right to see other posts.',
      km: 'អូសទៅឆ្វេង - ស្តាំដើម្បីមើលប្រកាសផ្សេងទៀត។',
    },
  },
  swipeToOtherTopics: {
    content: {
      vi: 'Vuốt qua trái - phải để đổi chủ đề.',
      en: 'Swipe left - right to change topics.',
      km: 'អូសទៅឆ្វេង - ស្តាំដើម្បីប្តូរប្រធានបទ។',
    },
  },
  swipeToOtherRoomFeatures: {
    content: {
      vi: 'Vuốt qua trái - phải để xem các tính năng khác của phòng',
      en: 'Swipe left - right to other room features',
      km: 'អូសទៅឆ្វេង - ស្តាំដើម្បីមើលមុខងារផ្សេងទៀតរបស់បន្ទប់',
    },
  },
  turnOnNotificationTutorial: {
    title: { vi: 'Bạn nên bật thông báo', en: 'Turn on notification', km: 'អ្នកគួរតែបើកការជូនដំណឹង' },
    message: {
      vi: `Mỗi phút vắng mặt là bạn bỏ lỡ biết bao điều thú vị. Hãy cho phép ${REACT_APP_NAME} gởi thông báo khi bạn không online nhé!`,
      en: `You don't want to miss anything on ${REACT_APP_NAME}. Please allow us to send notification for you when offline!`,
      km: `រាល់នាទីដែលអ្នកអវត្តមាន អ្នកខកខានរឿងគួរឱ្យចាប់អារម្មណ៍ជាច្រើន។ សូមអនុញ្ញាតឱ្យ ${REACT_APP_NAME} ផ្ញើការជូនដំណឹងនៅពេលអ្នកមិននៅលើបណ្តាញ!`,
    },
    afterTurnOn: {
      vi: `Cảm ơn bạn đã bật thông báo. ${REACT_APP_NAME} sẽ luôn gởi đến bạn những cập nhật mới nhất.`,
      en: `Thanks for turning on notifications. ${REACT_APP_NAME} will keep you up to date.`,
      km: `សូមអរគុណដែលបានបើកការជូនដំណឹង។ ${REACT_APP_NAME} នឹងជូនដំណឹងថ្មីៗដល់អ្នកជានិច្ច។`,
    },
  },
  turnOnContactTutorial: {
    title: {
      vi: `Bạn thấy cô đơn trên ${REACT_APP_NAME}?`,
      en: `You feel alone on ${REACT_APP_NAME}?`,
      km: `តើអ្នកមានអារម្មណ៍ឯកោនៅលើ ${REACT_APP_NAME} ទេ?`,
    },
    message: {
      vi: 'Hãy thử đồng bộ danh bạ để tìm lại những người thân quen. Rủ bạn bè cùng vào cho vui nhé!',
      en: 'Why not try to sync your phone contacts',
      km: 'សាកល្បងធ្វើសមកាលកម្មទំនាក់ទំនងរបស់អ្នក ហើយនាំមិត្តភក្តិរបស់អ្នកមកលេងជាមួយគ្នា!',
    },
    noFriendOnZelto: {
      vi: `Bạn chưa quen ai trên ${REACT_APP_NAME}. Hãy thử khám phá những người bạn mới nhé!`,
      en: `You don' have friends on ${REACT_APP_NAME}. Let's explore new friends!`,
      km: `អ្នកមិនទាន់ស្គាល់នរណាម្នាក់នៅលើ ${REACT_APP_NAME} ទេ។ តោះស្វែងរកមិត្តថ្មី!`,
    },
  },
  loginZeltoTutorial: {
    title: { vi: `Đăng nhập ${REACT_APP_NAME}.`, en: `Login ${REACT_APP_NAME}.`, km: `ចូល ${REACT_APP_NAME}.` },
    message: {
      vi: `Đăng nhập để có trải nghiệm tốt hơn và làm quen với nhiều người bạn trong cộng đồng ${REACT_APP_NAME}.`,
      en: 'Login to have a better experience and make friends with others.',
      km: `ចូលដើម្បីទទួលបានបទពិសោធន៍កាន់តែប្រសើរ និងស្គាល់មិត្តភក្តិក្នុងសហគមន៍ ${REACT_APP_NAME}។`,
    },
  },
  coupleFriendTutorial: {
    waitForLoveResponse: {
      title: { vi: 'Đang chờ ghép đôi', en: 'Waiting for a match', km: 'កំពុងរង់ចាំការផ្គូផ្គង' },
      message: {
        vi: 'Hai bạn sẽ được ghép đôi khi người ấy cũng thích bạn.',
        en: 'You two will be matched once this person likes you back.',
        km: 'អ្នកទាំងពីរនឹងត្រូវបានផ្គូផ្គងនៅពេលមនុស្សនេះចូលចិត្តអ្នកវិញ។',
      },
    },
    swipeToNextPerson: {
      vi: 'Vuốt để xem người tiếp theo',
      en: 'Swipe to next person',
      km: 'អូសដើម្បីមើលមនុស្សបន្ទាប់',
    },
    doubleTapToLove: {
      vi: 'Chạm hai lần để thích người này',
      en: 'Double tap to like this person',
      km: 'ចុចពីរដងដើម្បីចូលចិត្តមនុស្សនេះ',
    },
    filterButton: {
      title: { vi: 'Bộ lọc', en: 'Filter', km: 'តម្រង' },
      message: {
        vi: 'Dùng bộ lọc để mở rộng tìm kiếm',
        en: 'Use the filter to widen your search',
        km: 'ប្រើតម្រងដើម្បីពង្រីកការស្វែងរក',
      },
    },
    aroundButton: {
      title: { vi: 'Quanh đây', en: 'Around you', km: 'នៅជុំវិញអ្នក' },
      message: {
        vi: `Tìm những người bạn ${REACT_APP_NAME} ở gần bạn`,
        en: 'Find people near your position',
        km: `ស្វែងរកមិត្តភក្តិ ${REACT_APP_NAME} នៅក្បែរអ្នក`,
      },
    },
    postButton: {
      title: { vi: 'Chia sẻ ảnh', en: 'Share photos', km: 'ចែករំលែករូបថត' },
      message: {
        vi: `Chia sẻ ảnh của bạn với cộng đồng ${REACT_APP_NAME}`,
        en: `Share your photos with ${REACT_APP_NAME} community`,
        km: `ចែករំលែករូបថតរបស់អ្នកជាមួយសហគមន៍ ${REACT_APP_NAME}`,
      },
    },
    coupleFriendTabButton: {
      title: { vi: 'Phòng chat', en: 'Chat rooms', km: 'បន្ទប់ជជែក' },
      message: {
        vi: `Vào đây để làm quen bạn mới và trò chuyện. Bạn còn có thể xem ${CHATCAM_BRAND_NAME} của mọi người.`,
        en: `Meet new friends and chat here. You can also watch ${CHATCAM_BRAND_NAME} of others.`,
        km: `ចូលទីនេះដើម្បីស្គាល់មិត្តថ្មីនិងជជែក។ អ្នកក៏អាចមើល ${CHATCAM_BRAND_NAME} របស់អ្នកដទៃបានដែរ។`,
      },
    },
    createTopciButton: {
      title: { vi: 'Tạo chủ đề chat', en: 'Create chat topic', km: 'បង្កើតប្រធានបទជជែក' },
      message: {
        vi: '- Dễ tìm lại tin nhắn hơn\n- Tin nhắn trong chủ đề được lưu lại',
        en: '- Easier to find messages\n- Messages in topics are saved',
        km: '- ងាយស្រួលស្វែងរកសារ\n- សារក្នុងប្រធានបទត្រូវបានរក្សាទុក',
      },
    },
  },
  createNewFeedTutorial: {
    createFeedTopic: {
      title: { vi: 'Tạo chủ đề cho bài đăng', en: 'Create topic for feeds', km: 'បង្កើតប្រធានបទសម្រាប់ការប្រកាស' },
      message: {
        vi: '- Nổi bật hơn với người xem\n- Dễ quản lý hơn\n- Bài đăng trong chủ đề vẫn được lưu khi nhiệt giảm về 0 độ',
        en: '- More striking for viewers\n- Easier to manage\n- Posts in topics are saved even when their heat falls to 0 degrees',
        km: '- ទាក់ទាញអ្នកមើលជាងមុន\n- ងាយស្រួលគ្រប់គ្រង\n- ការប្រកាសក្នុងប្រធានបទនៅតែត្រូវបានរក្សាទុកទោះបីកំដៅធ្លាក់ដល់ 0 ដឺក្រេ',
      },
    },
  },
  openSettings: { vi: 'Mở cài đặt', en: 'Open settings', km: 'បើកការកំណត់' },
  openNotificationCenter: {
    vi: 'Mở cài đặt thông báo',
    en: 'Open notification settings',
    km: 'បើកការកំណត់ការជូនដំណឹង',
  },
  toggleSyncContact: { vi: 'Bật đồng bộ danh bạ', en: 'Sync contacts', km: 'បើកការធ្វើសមកាលកម្មទំនាក់ទំនង' },
  selectZelto: { vi: `Chọn ${REACT_APP_NAME}`, en: `Select ${REACT_APP_NAME}`, km: `ជ្រើសរើស${REACT_APP_NAME}` },
  selectBanners: { vi: 'Chọn kiểu thông báo', en: 'Select notificaton banner', km: 'ជ្រើសរើស' },
  turnOnNotificationAndroid: {
    vi: 'Mở cài đặt điện thoại để bật thông báo',
    en: 'Turn on notifications',
    km: 'បើកការកំណត់ទូរស័ព្ទដើម្បីបើកការជូនដំណឹង',
  },
  turnOnSyncContactAndroid: {
    vi: 'Mở cài đặt điện thoại để bật đồng bộ danh bạ',
    en: 'Turn on sync contacts',
    km: 'បើកការកំណត់ទូរស័ព្ទដើម្បីបើកការធ្វើសមកាលកម្មទំនាក់ទំនង',
  },
  navigationTitle: {
    setupProfile: { vi: 'Cập nhật thông tin', en: 'Setup profile', km: 'ព័ត៌មានបច្ចុប្បន្នភាព' },
    syncContacts: { vi: 'Đồng bộ danh bạ', en: 'Sync contacts', km: 'ទំនាក់ទំនងសមកាលកម្ម' },
    setupNotification: { vi: 'Cài đặt thông báo', en: 'Setup notifications', km: 'ការកំណត់ការជូនដំណឹង' },
  },
  roomChatPolicyWarning: {
    title: { vi: 'Nội quy phòng chat', en: 'Room rules', km: 'បទបញ្ជាបន្ទប់ជជែក' },
    noProstitution: {
      vi: 'Không trao đổi, mua bán dâm. Không cung cấp số điện thoại',
      en: 'No prostitution. No show phone number',
      km: 'គ្មានពេស្យាចារ។ កុំផ្តល់លេខទូរស័ព្ទ',
    },
    noNude: {
      vi: 'Không gởi ảnh khỏa thân hoặc nội dung khiêu dâm',
      en: 'Do not send nudity or sexually explicit content',
      km: 'កុំផ្ញើរូបភាពអាក្រាតឬមាតិកាអាសអាភាស',
    },
    noPoliticAndReligion: {
      vi: 'Không bàn luận về chính trị, tôn giáo',
      en: 'Do not discuss about politics and religion',
      km: 'កុំពិភាក្សាអំពីនយោបាយនិងសាសនា',
    },
    noViolence: {
      vi: 'Không hình ảnh bạo lực, spam hoặc đe dọa, lừa đảo',
      en: 'No images of violence, spam or threats, scams',
      km: 'គ្មានរូបភាពហិង្សា សារឥតបានការ ការគំរាមកំហែងឬការបោកប្រាស់',
    },
    confirmMessage: {
      vi: 'Tôi cam kết tuân thủ nội quy phòng chat',
      en: 'I pledge to abide by the room rules',
      km: 'ខ្ញុំសន្យាគោរពតាមបទបញ្ជាបន្ទប់ជជែក',
    },
  },
});
