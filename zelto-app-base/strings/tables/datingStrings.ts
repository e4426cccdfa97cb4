/*
 * Holds the texts for a new match and for the points where suggestions run out. The caller picks
 * between the "her" and "him" keys and fills in the other person's name.
 */
import { buildLanguages, stringTable } from '../StringTable';

/**
 * In youAndTheyLikeEachOther, {0} stands for the matched person. The vi and en texts break into
 * two lines at \n, but the km text has no break, so a layout can't count on two lines.
 */
export const datingStrings = stringTable(buildLanguages('vi', 'en', 'km'), {
  itIsAMatch: { vi: 'Ghép đôi', en: "It's a match", km: 'ដាក់ជាគូ' },
  writeToHerMessage: { vi: 'Gởi tin nhắn cho cô ấy', en: 'Write her a message', km: 'ផ្ញើសារទៅនាង' },
  writeToHimMessage: { vi: 'Gởi tin nhắn cho anh ấy', en: 'Write him a message', km: 'ផ្ញើសារទៅគាត់' },
  youAndTheyLikeEachOther: {
    vi: 'Bạn và {0} đã thích nhau.\nSao không phá vỡ sự im lặng?',
    en: 'You and {0} like each other.\nWhy not break the silence?',
    km: 'អ្នកនិង {0} ចូលចិត្តគ្នា។ ហេតុអ្វីអ្នកមិនបំបែកភាពស្ងៀមស្ងាត់?',
  },
  endExploredCardDescription: {
    vi: 'Đã hết những người phù hợp với bạn. Quay lại sau bạn nhé.',
    en: 'No more suggested friends for you. Try in next time.',
    km: 'មានមនុស្សដែលសាកសមនឹងអ្នករួចហើយ។ ត្រលប់មកពេលក្រោយ។',
  },
  endAroundFriendDescription: {
    vi: 'Không tìm thấy những người khác xung quanh bạn. Vui lòng thư lại lần sau bạn nhé.',
    en: 'Friends around you not found. Try in next time.',
    km: 'រកមិនឃើញមនុស្សផ្សេងទៀតនៅជុំវិញអ្នក។ សូមព្យាយាមព្យាយាមលើកក្រោយ',
  },
});
