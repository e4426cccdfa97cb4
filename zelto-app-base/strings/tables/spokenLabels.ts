import { buildLanguages, stringTable } from '../StringTable';

/** What screen readers say where others see a mark or a colour. */
export const spokenLabels = stringTable(buildLanguages('vi', 'en', 'km'), {
  unseen: { vi: 'Chưa xem', en: 'Not seen yet', km: 'មិនទាន់មើល' },
});
