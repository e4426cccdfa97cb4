/*
 * Holds the texts that invite a user back after time away, in Vietnamese, English and Khmer. The
 * app name is put in once, when the module loads, while {0} stays in the text as a slot for the
 * caller to fill.
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

export const appEngagementTips = stringTable(buildLanguages('vi', 'en', 'km'), {
  zeltoMissingYou: { vi: 'Chạm nhẹ vào mình đi!', en: 'Touch me please!', km: 'ប៉ះខ្ញុំបន្តិចមក!' },
  notOnlineAlongTime1: {
    vi: `{0} ơi, một ngày đã trôi qua mà bạn chưa ghé ${REACT_APP_NAME}. ${REACT_APP_NAME} nhớ bạn lắm!`,
    en: `Hi {0}, ${REACT_APP_NAME} is missing you!`,
    km: `{0} មួយថ្ងៃបានកន្លងផុតទៅហើយដែលអ្នកមិនបានចូល ${REACT_APP_NAME}។ ${REACT_APP_NAME} នឹកអ្នកណាស់!`,
  },
  notOnlineAlongTime2: {
    vi: `\u200bBài đăng của bạn đang tạm ẩn trong lúc bạn vắng ${REACT_APP_NAME}. Quay lại ${REACT_APP_NAME} để mở lại tài khoản nhé!`,
    en: `Hi there, ${REACT_APP_NAME} is missing you!`,
    km: `\u200bការប្រកាសរបស់អ្នកត្រូវបានលាក់បណ្តោះអាសន្នពេលអ្នកមិននៅលើ ${REACT_APP_NAME}។ សូមត្រឡប់មក ${REACT_APP_NAME} វិញដើម្បីបើកគណនីរបស់អ្នកឡើងវិញ!`,
  },
  notOnlineAlongTime3: {
    vi: `Bạn đã bỏ lỡ nhiều điều thú vị rồi đấy. Cùng lướt ${REACT_APP_NAME} ngay nào!`,
    en: `Hi there, ${REACT_APP_NAME} is missing you!`,
    km: `អ្នកបានខកខានរឿងគួរឱ្យចាប់អារម្មណ៍ជាច្រើន។ តោះចូលមើល ${REACT_APP_NAME} ឥឡូវនេះ!`,
  },
});
