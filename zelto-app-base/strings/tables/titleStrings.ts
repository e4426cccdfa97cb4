/*
 * Holds short titles in up to three languages, several of them built around the app's name.
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * The template literals are evaluated once, when this module is loaded, so REACT_APP_NAME must
 * already have its value then. Insert the constant rather than typing the name, so that the
 * languages can't drift apart.
 */
export const titleStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  whereYouWantInvite: { vi: 'Rủ nhau đi đâu?', en: 'Where to go?' },
  hotestFeeds: { vi: 'Nóng nhất hôm nay', en: 'Hotest feeds', km: 'ក្តៅបំផុតថ្ងៃនេះ' },
  friendSuggestions: { vi: 'Gợi ý làm quen', en: 'Suggest to follow', km: 'ព័ត៌មានជំនួយសម្រាប់ស្គាល់គ្នា' },
  unpostedPhotos: { vi: 'Ảnh mới chưa đăng', en: 'Share new photos', km: 'រូបថតថ្មីមិនទាន់បានបង្ហោះនៅឡើយទេ' },
  updateZelto: {
    vi: `Cập nhật ${REACT_APP_NAME}`,
    en: `Update ${REACT_APP_NAME}`,
    km: `បានធ្វើបច្ចុប្បន្នភាពt ${REACT_APP_NAME}`,
  },
  zeltoChannel: {
    vi: `Kênh Youtube ${REACT_APP_NAME}`,
    en: `${REACT_APP_NAME} Youtube Channel`,
    km: `ប៉ុស្តិ៍ Youtube ${REACT_APP_NAME}`,
  },
  loveZelto: { vi: `Yêu ${REACT_APP_NAME}`, en: `Love ${REACT_APP_NAME}`, km: `ស្នេហា ${REACT_APP_NAME}` },
});
