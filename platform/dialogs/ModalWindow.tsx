import { Component, useEffect, useEffectEvent, type ReactNode } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { device } from 'platform/device';
import { COVERED_HEIGHT } from 'platform/keyboard';
import { CoveredEnd } from 'platform/lists/coveredEnd';
import { onDialogBack } from 'platform/navigation/back';
import { cssLength } from '../styles';

export interface ModalWindowProps {
  visible: boolean;
  transparent?: boolean;
  animation?: 'none' | 'fade' | 'slide';
  /** Called when the user presses back. The window stays open until `visible` changes. */
  onRequestClose?(): void;
  children?: ReactNode;
}

/** Closes a window whose content can't be drawn, so that the screen below stays. */
class Content extends Component<{ onFailure?(): void; children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch() {
    this.props.onFailure?.();
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}

export function ModalWindow({ visible, transparent, animation = 'none', onRequestClose, children }: ModalWindowProps) {
  const requestClose = useEffectEvent(() => onRequestClose?.());
  useEffect(() => {
    if (!visible) return undefined;
    return onDialogBack(() => {
      requestClose();
      return true;
    });
  }, [visible]);
  return (
    <Modal visible={visible} transparent={transparent} animationType={animation} onRequestClose={onRequestClose}>
      <View style={[styles.content, !transparent && styles.screen]}>
        <CoveredEnd value={0}>
          <Content onFailure={onRequestClose}>{children}</Content>
        </CoveredEnd>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1, marginBottom: cssLength(COVERED_HEIGHT) },
  // like the phone's own screens: outside the system bars on Android, below them on iPhones
  screen:
    device.system === 'android'
      ? { paddingTop: cssLength('env(safe-area-inset-top, 0px)'), paddingBottom: cssLength('env(safe-area-inset-bottom, 0px)') }
      : {},
});
