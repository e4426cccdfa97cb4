// A Lottie animation that appears after a press on a button, plays once and can be replayed.
import { useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { TouchableOpacity } from 'platform/touch';
import { Lottie, type LottieHandle } from '.';

/** A square that moves across the picture in a quarter of a second. */
const ANIMATION = {
  v: '5.5.0',
  fr: 60,
  ip: 0,
  op: 15,
  w: 200,
  h: 100,
  assets: [],
  layers: [
    {
      ty: 1,
      ind: 1,
      ip: 0,
      op: 15,
      st: 0,
      sw: 20,
      sh: 20,
      sc: '#00a08a',
      ks: {
        o: { k: 100 },
        r: { k: 0 },
        a: { k: [10, 10, 0] },
        s: { k: [100, 100, 100] },
        p: {
          a: 1,
          k: [
            { t: 0, s: [10, 50, 0], i: { x: 1, y: 1 }, o: { x: 0, y: 0 } },
            { t: 14, s: [190, 50, 0] },
          ],
        },
      },
    },
  ],
};

function Fixture() {
  const [isDrawn, setDrawn] = useState(false);
  const [finished, setFinished] = useState(0);
  const player = useRef<LottieHandle>(null);
  return (
    <View style={{ padding: 20, gap: 20 }}>
      <TouchableOpacity onPress={() => (isDrawn ? player.current?.replay() : setDrawn(true))}>
        <Text>Play</Text>
      </TouchableOpacity>
      <Text testID="finished">{finished}</Text>
      <View testID="player">
        {isDrawn && (
          <Lottie ref={player} source={ANIMATION} width={100} loop={false} onFinish={() => setFinished((count) => count + 1)} />
        )}
      </View>
    </View>
  );
}

createRoot(document.getElementById('root')!).render(<Fixture />);
