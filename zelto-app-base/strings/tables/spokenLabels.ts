import { buildLanguages, stringTable } from '../StringTable';

/** Descriptions of icons and colours for screen readers. */
export const spokenLabels = stringTable(buildLanguages('vi', 'en', 'km'), {
  unseen: { vi: 'Chưa xem', en: 'Not seen yet', km: 'មិនទាន់មើល' },
  publishing: { vi: 'Đang đăng', en: 'Publishing', km: 'កំពុងផ្សាយ' },
  terms: { vi: 'Điều khoản sử dụng', en: 'Terms of use', km: 'លក្ខខណ្ឌប្រើប្រាស់' },
  options: { vi: 'Tùy chọn', en: 'Options', km: 'ជម្រើស' },
  everybody: { vi: 'Công khai', en: 'Public', km: 'សាធារណៈ' },
  onlyMe: { vi: 'Chỉ mình tôi', en: 'Only me', km: 'តែខ្ញុំប៉ុណ្ណោះ' },
  editorChoice: { vi: 'Ban biên tập chọn', en: "Editors' choice", km: 'ជម្រើសរបស់អ្នកកែសម្រួល' },
  newestMessages: { vi: 'Đến tin nhắn mới nhất', en: 'Go to the newest messages', km: 'ទៅសារថ្មីបំផុត' },
  recentPhotos: { vi: 'Ảnh gần đây', en: 'Recent photos', km: 'រូបថតថ្មីៗ' },
  takePhoto: { vi: 'Chụp ảnh', en: 'Take a photo', km: 'ថតរូប' },
  savePhoto: { vi: 'Lưu ảnh về máy', en: 'Save photo to device', km: 'រក្សាទុករូបថតទៅឧបករណ៍' },
  recordVoice: { vi: 'Ghi âm', en: 'Record voice', km: 'ថតសំឡេង' },
  pickPhotos: { vi: 'Chọn ảnh và video', en: 'Choose photos and videos', km: 'ជ្រើសរើសរូបថត និងវីដេអូ' },
  switchCamera: { vi: 'Đổi camera', en: 'Switch camera', km: 'ប្តូរកាមេរ៉ា' },
  muteMicrophone: { vi: 'Tắt micrô', en: 'Mute microphone', km: 'បិទមីក្រូហ្វូន' },
  unmuteMicrophone: { vi: 'Bật micrô', en: 'Unmute microphone', km: 'បើកមីក្រូហ្វូន' },
  minimize: { vi: 'Thu nhỏ', en: 'Minimise', km: 'បង្រួម' },
});
