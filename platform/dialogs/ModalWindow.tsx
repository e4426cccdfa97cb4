import { useEffect, useEffectEvent, type ReactNode } from 'react';
import { Modal } from 'react-native';
import { onDialogBack } from 'platform/navigation/back';

export interface ModalWindowProps {
  visible: boolean;
  transparent?: boolean;
  animation?: 'none' | 'fade' | 'slide';
  /** Back was pressed. The window stays until `visible` changes. */
  onRequestClose?(): void;
  children?: ReactNode;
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
      {children}
    </Modal>
  );
}
