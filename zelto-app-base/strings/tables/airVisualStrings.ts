/*
 * Supplies the texts about air quality: a title, six labels from "Fresh" to "Deadly", hints for
 * missing access to the location, and messages for errors and refreshing. The rows go to
 * stringTable once, when the module loads, and the table then holds plain texts in the current
 * language. A later change of language overwrites its fields in place, so read a field when it is
 * drawn; a text stored in a constant keeps the old language.
 */
import { REACT_APP_NAME } from '../names';
import { buildLanguages, stringTable } from '../StringTable';

/**
 * The order given here matters only after the primary language, which buildLanguages puts first. A
 * row counts as a text because it has the key `vi`; `hints` has none, so it is read as a group,
 * and no group may contain an entry called `vi`. The app's name is inserted when the module loads
 * and is an empty string if the build has none, so sentences containing it must be written with
 * that in mind.
 */
export const airVisualStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  airVisualTitle: { vi: 'Chất lượng không khí', en: 'Air quality', km: 'គុណភាពខ្យល់' },
  p1Label: { vi: 'Trong lành', en: 'Fresh', km: 'ស្រស់' },
  p2Label: { vi: 'Dễ thở', en: 'Breathable', km: 'ងាយស្រួលដកដង្ហើម' },
  p3Label: { vi: 'Hơi quan ngại', en: 'Slightly concerned', km: 'Hមានការព្រួយបារម្ភតិចតួច' },
  p4Label: { vi: 'Đáng ngại', en: 'Ominous', km: 'អូយណូស' },
  p5Label: { vi: 'Nín thở', en: 'Hold your breath', km: 'ទប់ដង្ហើមរបស់អ្នក' },
  p6Label: { vi: 'Tắt thở', en: 'Deadly', km: 'ដកដង្ហើម' },
  hints: {
    permissionUndetermined: {
      vi: `Cho phép ${REACT_APP_NAME} truy cập vị trí để hiển thị chất lượng không khí tại nơi bạn đang đứng`,
      en: `Allow ${REACT_APP_NAME} accessing your locatioon in order to get air quality around you`,
      km: `បានអនុញ្ញាត${REACT_APP_NAME} ការចូលដំណើរការទីតាំងបង្ហាញគុណភាពខ្យល់នៅកន្លែងដែលអ្នកកំពុងឈរ`,
    },
    permissionDenied: {
      vi: `Vào cài đặt ${REACT_APP_NAME} và chọn cho phép truy cập vị trí để hiển thị chất lượng không khí tại nơi bạn đang đứng`,
      en: `Open ${REACT_APP_NAME} and allow accessing your locatioon in order to get air quality around you`,
      km: `ចូលទៅកាន់ការកំណត់ ${REACT_APP_NAME} ហើយជ្រើសដើម្បីអនុញ្ញាតឱ្យចូលដំណើរការទីតាំងបង្ហាញគុណភាពខ្យល់ដែលអ្នកនៅ`,
    },
    permissionRestricted: {
      vi: 'Thiết bị của bạn đang bật chế độ không cho phép lấy tọa độ. Vui lòng kiểm tra các thiết lập trong Screen Time',
      en: 'Your device is not allowed to access location service. Please check settings in Screen Time',
      km: 'ឧបករណ៍របស់អ្នកស្ថិតនៅក្នុងការកំណត់ដែលមិនអនុញ្ញាតឱ្យចាប់យកកូអរដោនេបាន។ សូមពិនិត្យការកំណត់នៅក្នុងពេលវេលាអេក្រង់',
    },
  },
  requestLocation: { vi: 'Yêu cầu vị trí', en: 'Require location', km: 'ស្នើសុំទីតាំង' },
  error: {
    vi: 'Có lỗi xảy ra trong quá trình làm mới thông tin, hãy thử lại sau!',
    en: 'Get air quality error. Please try again later!',
    km: 'មានកំហុសកើតឡើងកំឡុងពេលផ្ទុកព័ត៌មានឡើងវិញសូមព្យាយាមម្តងទៀតនៅពេលក្រោយ!',
  },
  turnOnLocationPermission: { vi: 'Bật tìm vị trí', en: 'Turn on location', km: 'បើកការស្វែងរកទីតាំង' },
  refreshInfo: { vi: 'Làm mới thông tin', en: 'Refresh air quality', km: 'ផ្ទុកព័ត៌មានឡើងវិញ' },
  getIssues: { vi: 'Xảy ra sự cố', en: 'Get some errors', km: 'មានបញ្ហា' },
});
