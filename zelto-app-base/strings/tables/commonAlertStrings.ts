/*
 * Supplies the wording of alerts and confirmations about matching, private chat, rooms, recording
 * and camera streams. Most entries are a pair of title and message, each with its own set of
 * languages, so one key gives a dialog both its heading and its body. Brand names are inserted
 * from constants when the module loads, whereas the room in quitRoom is left as {0}, because it is
 * known only when the alert is shown. Filled with "Music", the English message reads "Do you want
 * to quit room Music?".
 */
import { CHATCAM_BRAND_NAME, LIVECAM_BRAND_NAME, REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Code that handles these entries alike must allow for their shapes: the unmatch texts are two
 * flat keys, and sendChatMediaToStrangerWarning has a message but no title. Khmer is optional too,
 * as mergeLivecam, closeOtherStream and livecamPartyRequestSent carry only vi and en. The
 * recordPtt message names a hold of 2 seconds in plain text, so it has to change in all three
 * languages together with the recorder's limit. unpinChatCam spells out "chat cam" itself, so a
 * new value of CHATCAM_BRAND_NAME doesn't reach it.
 */
export const commonAlertStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  unmatchTitle: { vi: 'Bỏ ghép đôi', en: 'Unmatch', km: 'បោះបង់ចោលការផ្គូផ្គង' },
  unmatchDescription: {
    vi: 'Bạn có muốn bỏ ghép đôi với người này?',
    en: 'Do you want to unmatch this person?',
    km: 'តើអ្នកចង់បោះបង់ចោលការផ្គូផ្គងគូជាមួយមនុស្សនេះទេ?',
  },
  chat: {
    title: { vi: 'Nhắn tin riêng', en: 'Private message', km: 'សារឯកជន' },
    message: {
      vi: 'Bạn chỉ có thể nhắn tin với người này khi cả 2 đã làm quen nhau hoặc cả 2 có lưu số điện thoại của nhau',
      en: 'You only can send message if you and this person follow each others or both of you have phone numbers',
      km: 'អ្នកអាចផ្ញើសារបានតែជាមួយមនុស្សនេះនៅពេលអ្នកស្គាល់គ្នាឬអ្នកទាំងពីរមានលេខទូរស័ព្ទរគ្នាទៅវិញទៅមក',
    },
  },
  quitRoom: {
    title: { vi: 'Rời phòng chat', en: 'Quit chat room', km: 'ចាកចេញពីបន្ទប់ជជែក' },
    message: {
      vi: 'Bạn có muốn rời phòng chat {0} không?',
      en: 'Do you want to quit room {0}?',
      km: 'តើអ្នកចង់ចាកចេញពីបន្ទប់ជជែក {0} ទេ?',
    },
  },
  chatCamPasscodeFail: {
    title: { vi: 'Sai mật khẩu', en: 'Wrong passcode', km: 'ខុសលេខសំងាត់' },
    message: {
      vi: 'Bạn nhập mật khẩu không đúng. Vui lòng thử lại',
      en: 'Your passcode is invalid. Please try again.',
      km: 'អ្នកបានបញ្ចូលលេខសម្ងាត់មិនត្រឹមត្រូវ សូមព្យាយាមម្តងទៀត។',
    },
  },
  recordPtt: {
    title: { vi: 'Hướng dẫn', en: 'Tip', km: 'សេចក្តីណែនាំ' },
    message: {
      vi: 'Bấm và giữ im để ghi âm. Sau 2 giây, bỏ ra để gởi.',
      en: 'Touch and hold to record voice. After 2 seconds, you can release to send it.',
      km: 'ចុចហើយនៅស្ងៀមដើម្បីថត បន្ទាប់ពី 2 វិនាទី ដកដៃចេញដើម្បីផ្ញើរ',
    },
  },
  sendChatcamRequest: {
    title: { vi: 'Gởi yêu cầu', en: 'Send request', km: 'ផ្ញើសំណើ' },
    message: {
      vi: `Bạn cần gởi yêu cầu xin phép chủ ${CHATCAM_BRAND_NAME} trước khi xem.`,
      en: `You need to ask ${CHATCAM_BRAND_NAME} owner for viewing`,
      km: `អ្នកត្រូវផ្ញើសំណើសុំការអនុញ្ញាត ${CHATCAM_BRAND_NAME} មុនពេលមើល។`,
    },
  },
  unpinChatCam: {
    title: { vi: 'Bỏ ghim chat cam', en: 'Unpin chat cam', km: 'ដកការដៅចេញពីការជជែកតាមកាមេរ៉ា' },
    message: {
      vi: 'Bạn có muốn bỏ ghim chat cam không?',
      en: 'Do you want to unpin this chat cam?',
      km: 'តើអ្នកចង់ដកការដៅចេញពីការជជែកតាមកាមេរ៉ាទេ',
    },
  },
  mergeLivecam: {
    title: { vi: `${LIVECAM_BRAND_NAME} nhóm`, en: `${LIVECAM_BRAND_NAME} party` },
    message: {
      vi: `Bạn có muốn gởi yêu cầu xin phép cùng ${LIVECAM_BRAND_NAME} với người này không?`,
      en: `Send request to ${LIVECAM_BRAND_NAME} party with this person?`,
    },
  },
  closeOtherStream: {
    title: { vi: 'Camera đang được sử dụng', en: 'Camera in use' },
    message: {
      vi: `Bạn đang phát ${CHATCAM_BRAND_NAME} hoặc ${LIVECAM_BRAND_NAME}. Vui lòng đóng tất cả trước khi thực hiện thao tác này.`,
      en: `You are broadcasting ${CHATCAM_BRAND_NAME} or ${LIVECAM_BRAND_NAME}. Please close all first.`,
    },
  },
  livecamPartyRequestSent: {
    title: { vi: `${LIVECAM_BRAND_NAME} nhóm`, en: `${LIVECAM_BRAND_NAME} party` },
    message: {
      vi: `Đã gởi yêu cầu xin phép cùng ${LIVECAM_BRAND_NAME}. Vui lòng chờ phản hồi.`,
      en: `${LIVECAM_BRAND_NAME} party request is sent. Please wait for response.`,
    },
  },
  sendChatMediaToStrangerWarning: {
    message: {
      vi: `Bạn chỉ có thể gởi ảnh hoặc video cho người này khi bạn và người đó đang làm quen nhau trên ${REACT_APP_NAME}`,
      en: `You can send photo or video if only if you and this person is following each others on ${REACT_APP_NAME}`,
      km: `អ្នកអាចផ្ញើរូបភាពឬវីដេអូទៅមនុស្សម្នាក់នេះបាននៅពេលដែលអ្នកនិងមនុស្សនោះស្គាល់គ្នា ${REACT_APP_NAME}`,
    },
  },
});
