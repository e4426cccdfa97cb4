import { buildLanguages, stringTable } from '../StringTable';

/** How far a message has come, for those who don't see its mark. */
export const messageStatusStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  fail: { vi: 'Chưa gởi được', en: 'Not sent', km: 'មិនបានផ្ញើ' },
  sending: { vi: 'Đang gởi', en: 'Sending', km: 'កំពុងផ្ញើ' },
  sent: { vi: 'Đã gởi', en: 'Sent', km: 'បានផ្ញើ' },
  delivered: { vi: 'Đã nhận', en: 'Delivered', km: 'បានទទួល' },
  seen: { vi: 'Đã xem', en: 'Seen', km: 'បានមើល' },
  deleted: { vi: 'Đã xóa', en: 'Deleted', km: 'បានលុប' },
});
