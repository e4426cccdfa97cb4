/*
 * Holds the words for telling how long ago something happened, in Vietnamese, English and Khmer.
 */
import { buildLanguages, stringTable } from '../StringTable';

/**
 * Number words have a singular and a plural key because English needs both, as in "min" and
 * "mins"; Vietnamese and Khmer repeat one word. The one-letter keys are the short forms, for which
 * Khmer uses its full word.
 */
export const timeStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  justNow: { vi: 'Vừa tức thì', en: 'Just now', km: 'មិញៗ' },
  ago: { vi: 'trước', en: 'ago', km: 'មុន' },
  min: { vi: 'phút', en: 'min', km: 'នាទី' },
  mins: { vi: 'phút', en: 'mins', km: 'នាទី' },
  hour: { vi: 'giờ', en: 'hour', km: 'ម៉ោង' },
  hours: { vi: 'giờ', en: 'hours', km: 'ម៉ោង' },
  day: { vi: 'ngày', en: 'day', km: 'ថ្ងៃ' },
  days: { vi: 'ngày', en: 'days', km: 'ថ្ងៃ' },
  week: { vi: 'tuần', en: 'week', km: 'សប្តាហ៍' },
  weeks: { vi: 'tuần', en: 'weeks', km: 'សប្តាហ៍' },
  month: { vi: 'tháng', en: 'month', km: 'ខែ' },
  months: { vi: 'tháng', en: 'months', km: 'ខែ' },
  m: { vi: 'p', en: 'm', km: 'នាទី' },
  h: { vi: 'g', en: 'h', km: 'ម៉ោង' },
  d: { vi: 'n', en: 'd', km: 'ថ្ងៃ' },
  w: { vi: 't', en: 'w', km: 'សប្តាហ៍' },
});
