/*
 * Labels the mute setting, its states and its durations.
 */
import { buildLanguages, stringTable } from '../StringTable';

/**
 * mute and muted read alike in vi and km but differ in English, so both keys are needed. The Khmer
 * durations include the word for muting, while vi and en rely on a heading.
 */
export const muteSettingStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  setMute: { vi: 'Cài đặt im lặng', en: 'Set mute', km: 'ការដំឡើងស្ងាត់ស្ងៀម' },
  mute: { vi: 'Im lặng', en: 'Mute', km: 'ស្ងាត់ស្ងៀម' },
  muted: { vi: 'Im lặng', en: 'Muted', km: 'ស្ងាត់ស្ងៀម' },
  unmute: { vi: 'Bỏ im lặng', en: 'Unmute', km: 'បោះបង់ចោលភាពស្ងាត់ស្ងៀម' },
  muteIn1Hour: { vi: 'Trong 1 giờ', en: 'In 1 hour', km: 'ស្ងាត់ស្ងៀមក្នុងរយៈពេល 1 ម៉ោង' },
  muteIn8Hours: { vi: 'Trong 8 giờ', en: 'In 8 hours', km: 'ស្ងាត់ស្ងៀមក្នុងរយៈពេល 8 ម៉ោង' },
  muteInSleepHours: { vi: 'Trong giờ ngủ', en: 'In sleeping time', km: 'ស្ងាត់ស្ងៀមក្នុងពេលគេង' },
  muteUntilTurnOn: { vi: 'Đến khi mở lại', en: 'Until turn on', km: 'ស្ងាត់ស្ងៀមរហូតដល់បើកឡើងវិញ' },
  until: { vi: 'Đến', en: 'Until', km: 'ទៅដល់' },
});
