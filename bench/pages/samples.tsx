// Rows as complex as those of a chat and a feed, with heights that are known only after drawing.
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

/**
 * The space at the end of the first part is needed, or two words would become one. There are 49
 * words, as many as the longest text has.
 */
const WORDS = (
  'hôm nay trời đẹp quá mọi người đi đâu chơi không cuối tuần này mình rủ nhau ra hồ uống cà phê rồi chụp vài tấm ' +
  'ảnh nhé ai biết quán nào ngon thì chỉ với nghe nói gần phố đi bộ có chỗ mới mở giá cũng ổn'
).split(' ');
const COLORS = ['#E57373', '#64B5F6', '#81C784', '#FFB74D', '#9575CD'];

export interface Sample {
  /**
   * Names the row in the list and is its `testID`, so it must be unique.
   */
  key: string;
  number: number;
  text: string;
}

/**
 * Everything follows from the number, without chance, so each run and each page gets the same
 * rows.
 */
export const samples = (count: number): Sample[] =>
  Array.from({ length: count }, (_, number) => {
    // Between 3 and 49 words, spread unevenly: rows 0, 1 and 2 have 3, 26 and 49.
    const length = 3 + ((number * 7919) % 47);
    // Row 1 starts at word 13 and goes on with 18 and 23. As 5 and 49 have no common divisor, no
    // position is used twice within a text.
    const text = Array.from({ length }, (_word, index) => WORDS[(number * 13 + index * 5) % WORDS.length]).join(' ');
    return { key: `row-${number}`, number, text };
  });

export function Message({ sample: { key, number, text } }: { sample: Sample }) {
  // Rows 0, 3, 6 and so on are the user's own, with the avatar on the other side and another
  // bubble colour.
  const isOwn = number % 3 === 0;
  return (
    <View testID={key} style={[styles.message, isOwn && styles.own]}>
      <View style={[styles.avatar, { backgroundColor: COLORS[number % COLORS.length] }]} />
      <View style={[styles.bubble, isOwn && styles.ownBubble]}>
        <Text style={styles.name}>Người dùng {number % 40}</Text>
        <Text style={styles.text}>{text}</Text>
        <Text style={styles.hint}>12:{String(number % 60).padStart(2, '0')}</Text>
      </View>
    </View>
  );
}

/** By default, the media are a coloured box. */
export function Post({ sample: { key, number, text }, children }: { sample: Sample; children?: ReactNode }) {
  // Used for the avatar and for the box that replaces missing children. The box is 1 to 1.75 times
  // as wide as high, depending on the number, so heights differ. An empty array counts as children
  // and shows no box.
  const color = COLORS[number % COLORS.length];
  return (
    <View testID={key} style={styles.post}>
      <View style={styles.line}>
        <View style={[styles.avatar, { backgroundColor: color }]} />
        <View>
          <Text style={styles.name}>Người dùng {number % 40}</Text>
          <Text style={styles.hint}>{number % 24} giờ trước</Text>
        </View>
      </View>
      <Text style={styles.text}>{text}</Text>
      {children ?? <View style={{ aspectRatio: 1 + (number % 4) / 4, backgroundColor: color, borderRadius: 8 }} />}
      <View style={styles.line}>
        {['Thích', 'Bình luận', 'Chia sẻ'].map((label) => (
          <Text key={label} style={styles.button}>
            {label}
          </Text>
        ))}
      </View>
    </View>
  );
}

/**
 * Declared after the components, which read it only when they are drawn.
 */
const styles = StyleSheet.create({
  message: { flexDirection: 'row', padding: 6, gap: 8 },
  own: { flexDirection: 'row-reverse' },
  avatar: { width: 36, height: 36, borderRadius: 18 },
  bubble: { maxWidth: '75%', padding: 10, borderRadius: 16, backgroundColor: '#ECEFF1' },
  ownBubble: { backgroundColor: '#D5F3EE' },
  name: { fontWeight: '600', fontSize: 13 },
  text: { fontSize: 15, lineHeight: 21 },
  hint: { fontSize: 11, color: '#78909C' },
  post: { padding: 12, gap: 10, borderBottomWidth: 8, borderColor: '#ECEFF1' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  button: { flex: 1, textAlign: 'center', color: '#546E7A', paddingVertical: 6 },
});
