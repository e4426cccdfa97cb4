import { buildLanguages, stringTable } from '../StringTable';

/** More descriptions of pages and colours for screen readers. */
export const spokenNames = stringTable(buildLanguages('vi', 'en', 'km'), {
  pages: {
    search: { vi: 'Tìm kiếm', en: 'Search', km: 'ស្វែងរក' },
    hiddenComments: { vi: 'Bình luận bị ẩn', en: 'Hidden comments', km: 'មតិដែលត្រូវបានលាក់' },
    messages: { vi: 'Về tin nhắn', en: 'About messages', km: 'អំពីសារ' },
    privateMessages: { vi: 'Quy định nhắn tin riêng', en: 'Rules for private messages', km: 'បទបញ្ជាសារឯកជន' },
    postRules: { vi: 'Quy định đăng bài', en: 'Rules for posts', km: 'បទបញ្ជាការបង្ហោះ' },
    commentRules: { vi: 'Quy định bình luận', en: 'Rules for comments', km: 'បទបញ្ជាមតិ' },
  },
  /** The colours of topics. */
  colors: {
    '#F44336': { vi: 'Đỏ', en: 'Red', km: 'ក្រហម' },
    '#E91E63': { vi: 'Hồng', en: 'Pink', km: 'ផ្កាឈូក' },
    '#9C27B0': { vi: 'Tím', en: 'Purple', km: 'ស្វាយ' },
    '#673AB7': { vi: 'Tím đậm', en: 'Deep purple', km: 'ស្វាយចាស់' },
    '#3F51B5': { vi: 'Chàm', en: 'Indigo', km: 'ខៀវចាស់' },
    '#2196F3': { vi: 'Xanh dương', en: 'Blue', km: 'ខៀវ' },
    '#03A9F4': { vi: 'Xanh da trời', en: 'Light blue', km: 'ខៀវខ្ចី' },
    '#00BCD4': { vi: 'Xanh lơ', en: 'Cyan', km: 'ផ្ទៃមេឃ' },
    '#009688': { vi: 'Xanh mòng két', en: 'Teal', km: 'ខៀវបៃតង' },
    '#4CAF50': { vi: 'Xanh lá', en: 'Green', km: 'បៃតង' },
    '#8BC34A': { vi: 'Xanh lá nhạt', en: 'Light green', km: 'បៃតងខ្ចី' },
    '#CDDC39': { vi: 'Vàng chanh', en: 'Lime', km: 'លឿងបៃតង' },
    '#FFEB3B': { vi: 'Vàng', en: 'Yellow', km: 'លឿង' },
    '#FFC107': { vi: 'Vàng hổ phách', en: 'Amber', km: 'លឿងទុំ' },
    '#FF9800': { vi: 'Cam', en: 'Orange', km: 'ទឹកក្រូច' },
    '#FF5722': { vi: 'Cam đậm', en: 'Deep orange', km: 'ទឹកក្រូចចាស់' },
    '#795548': { vi: 'Nâu', en: 'Brown', km: 'ត្នោត' },
    '#607D8B': { vi: 'Xám xanh', en: 'Blue grey', km: 'ប្រផេះខៀវ' },
  },
});
