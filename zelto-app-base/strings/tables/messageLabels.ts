import { buildLanguages, stringTable } from '../StringTable';

/** Descriptions of message icons for screen readers. */
export const messageLabels = stringTable(buildLanguages('vi', 'en', 'km'), {
  status: {
    fail: { vi: 'Chưa gởi được', en: 'Not sent', km: 'មិនបានផ្ញើ' },
    sending: { vi: 'Đang gởi', en: 'Sending', km: 'កំពុងផ្ញើ' },
    sent: { vi: 'Đã gởi', en: 'Sent', km: 'បានផ្ញើ' },
    delivered: { vi: 'Đã nhận', en: 'Delivered', km: 'បានទទួល' },
    seen: { vi: 'Đã xem', en: 'Seen', km: 'បានមើល' },
    deleted: { vi: 'Đã xóa', en: 'Deleted', km: 'បានលុប' },
  },
  mergeThread: { vi: 'Gộp vào phần trả lời ở trên', en: 'Add to the replies above', km: 'បញ្ចូលទៅក្នុងការឆ្លើយតបខាងលើ' },
});
