/*
 * Names the reactions to a post in three languages.
 */
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Text can't identify a reaction: react and likes match in all languages, and angry and hates are
 * both "Angry" in English.
 */
export const reactionStrings = stringTable(buildLanguages('en', 'vi', 'km'), {
  react: { vi: 'Thích', en: 'Like', km: 'ចូលចិត្ត' },
  likes: { vi: 'Thích', en: 'Like', km: 'ចូលចិត្ត' },
  loves: { vi: 'Thả tim', en: 'Love', km: 'ដោះលែងបេះដូង' },
  haha: { vi: 'Đắc ý', en: 'Haha', km: 'ពេញចិត្ត' },
  wow: { vi: 'Ngạc nhiên', en: 'Wow', km: 'ភ្ញាក់ផ្អើល' },
  sorrows: { vi: 'Buồn', en: 'Sad', km: 'សោកសៅ' },
  dislikes: { vi: 'Giận', en: 'Dislike', km: 'មិនចូលចិត្ត' },
  angry: { vi: 'Ức chế', en: 'Angry', km: 'ខឹង' },
  hates: { vi: 'Phẫn nộ', en: 'Angry', km: 'ស្អប់' },
});
