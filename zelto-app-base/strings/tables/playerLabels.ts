import { buildLanguages, stringTable } from '../StringTable';

/** Labels for the player's controls, which show only icons. */
export const playerLabels = stringTable(buildLanguages('vi', 'en', 'km'), {
  play: { vi: 'Phát', en: 'Play', km: 'ចាក់' },
  pause: { vi: 'Tạm dừng', en: 'Pause', km: 'ផ្អាក' },
  mute: { vi: 'Tắt tiếng', en: 'Mute', km: 'បិទសំឡេង' },
  unmute: { vi: 'Bật tiếng', en: 'Unmute', km: 'បើកសំឡេង' },
  position: { vi: 'Vị trí phát', en: 'Position', km: 'ទីតាំង' },
  enterFullScreen: { vi: 'Toàn màn hình', en: 'Full screen', km: 'ពេញអេក្រង់' },
  exitFullScreen: { vi: 'Thoát toàn màn hình', en: 'Exit full screen', km: 'ចាកចេញពីពេញអេក្រង់' },
  pictureInPicture: { vi: 'Xem trong cửa sổ nhỏ', en: 'Watch in a small window', km: 'មើលក្នុងបង្អួចតូច' },
  doubleTapToSkip: { vi: 'Chạm hai lần để tua', en: 'Double-tap to skip', km: 'ចុចពីរដងដើម្បីរំលង' },
  freeData: { vi: 'Không tốn dữ liệu di động', en: 'Uses no mobile data', km: 'មិនប្រើទិន្នន័យទូរសព្ទ' },
});
