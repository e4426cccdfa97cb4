// All components of the kit on one page, for trying them out. `&over=dialog` or `&over=highlight` shows one of them
// above the page.
import { useState, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { Banner } from 'platform/ads';
import { Blur, Gradient, LoadingAnimation } from 'platform/effects';
import { ScrollView } from 'platform/lists';
import { BouncePress, TouchableOpacity } from 'platform/touch';
import { Avatar, Badge, CircularProgress, Dialog, FeatureHighlight, ProgressBar, Slider, Stars } from '.';

const PRIMARY = '#00A08A';
const ACCENT = '#FF7A45';
/**
 * Built into the page, so it needs no server. The encoding matters: a bare `#` from the colour
 * would start a fragment and cut the picture short.
 */
const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="80" height="80"><rect width="80" height="80" fill="#64B5F6"/><circle cx="40" cy="30" r="14" fill="white"/><ellipse cx="40" cy="72" rx="26" ry="22" fill="white"/></svg>',
)}`;

/**
 * One labelled row of examples. It wraps, so that wide components still fit on a narrow phone.
 */
function Line({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View style={{ paddingHorizontal: 16, paddingVertical: 10, gap: 8 }}>
      <Text style={{ color: '#78909C', fontSize: 12 }}>{name}</Text>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 16, flexWrap: 'wrap' }}>{children}</View>
    </View>
  );
}

/**
 * Holds the state that ties the examples together. The slider sets `value`, which both progress
 * displays show, so dragging it tries all three. Presses on the avatar, the stars and the bouncing
 * emoji write to `pressed`, and the browser test reads that text to see what arrived.
 */
function Fixture() {
  // The address decides only what is open at first; afterwards the state changes through presses.
  // Besides the two values named above, `message` shows the highlight without a target, with its
  // text alone in the middle of the page. Any other value leaves both closed.
  const [over, setOver] = useState(new URLSearchParams(location.search).get('over'));
  const [value, setValue] = useState(40);
  // State instead of a ref object, with its setter passed as the `ref`. The view exists only after
  // the first render, and setting state renders again, which hands it to the highlight. A ref
  // object would change without a render, and the highlight would not learn of it.
  const [target, setTarget] = useState<View | null>(null);
  const [pressed, setPressed] = useState('');
  // Shared by both overlays. The dialog calls it when dismissed in any way and then slides out
  // before it disappears. The highlight has it for its button only, so a tap on the dark
  // background doesn't close it here.
  const close = () => setOver(null);
  // The overlays come after the scroll view, as its siblings, so they don't scroll along with the
  // examples.
  return (
    <View style={{ flex: 1, backgroundColor: 'white' }}>
      <ScrollView>
        <Line name="Avatar">
          <Avatar source={{ uri: PICTURE }} />
          <Avatar initials="HL" />
          <Avatar initials="VN" size={64} backgroundColor="#D5F3EE" labelColor="#007E6D" ribbonLabel="24" />
          <Avatar source={{ uri: 'missing.png' }} initials="?" onPress={() => setPressed('avatar')} />
        </Line>
        <Line name="Badge">
          <Badge label="3" backgroundColor="#F44336" />
          <Badge label="9+" backgroundColor="#F44336" />
          <Badge label="128" backgroundColor={PRIMARY} size={24} />
        </Line>
        <Line name="Progress">
          <ProgressBar progress={value} backgroundColor="#E0E0E0" progressColor={PRIMARY} style={{ flex: 1 }} />
          <CircularProgress
            size={56}
            width={4}
            percent={value}
            tintColor={ACCENT}
            tintColorSecondary={PRIMARY}
            trackColor="#E0E0E0"
          >
            <Text style={{ fontSize: 12 }}>{Math.round(value)} %</Text>
          </CircularProgress>
        </Line>
        <Line name="Slider">
          <Slider
            accessibilityLabel="Value"
            value={value}
            maximumValue={100}
            onChange={setValue}
            thumbColor={ACCENT}
            trackColor="#CFD8DC"
            style={{ flex: 1 }}
          />
        </Line>
        <Line name="Stars">
          <Stars start={3} onChoose={(count) => setPressed(`${count} stars`)} />
        </Line>
        <Line name="Loading">
          <LoadingAnimation />
          <LoadingAnimation type="primary" />
          <LoadingAnimation type="primary" size={48} />
        </Line>
        <Line name="Gradient and blur">
          <Gradient colors={[PRIMARY, ACCENT]} style={{ width: 160, height: 80, borderRadius: 8, overflow: 'hidden' }}>
            <Text style={{ color: 'white', fontSize: 28, padding: 8 }}>Behind it</Text>
            <Blur blurType="light" blurAmount={6} style={{ position: 'absolute', left: 60, right: 0, top: 0, bottom: 0 }} />
          </Gradient>
        </Line>
        <Line name="Presses">
          <BouncePress data="like" onPress={setPressed} onLongPress={(data) => setPressed(`long ${data}`)}>
            <Text style={{ fontSize: 32 }}>👍</Text>
          </BouncePress>
          <View ref={setTarget}>
            <TouchableOpacity hitSlop={8} onPress={() => setOver('dialog')}>
              <Text style={{ color: PRIMARY, fontWeight: '600' }}>Open the dialog</Text>
            </TouchableOpacity>
          </View>
          <Text testID="pressed">{pressed}</Text>
        </Line>
        <Banner unitId="unit" size="MEDIUM_RECTANGLE" />
      </ScrollView>
      <Dialog height={96} visible={over === 'dialog'} useModal onDismiss={close} style={{ padding: 16, gap: 14 }}>
        <Text style={{ fontSize: 16 }}>Đang tải xuống</Text>
        <ProgressBar progress={62} backgroundColor="#E0E0E0" progressColor={PRIMARY} />
      </Dialog>
      <FeatureHighlight
        visible={over === 'highlight' || over === 'message'}
        target={over === 'highlight' ? target : undefined}
        title="Phòng chat"
        message="Gặp gỡ bạn mới trong các phòng chat và xem mọi người phát trực tiếp."
        confirmLabel="Đã hiểu"
        onConfirm={close}
      />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(<Fixture />);
