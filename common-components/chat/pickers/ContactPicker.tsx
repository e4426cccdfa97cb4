import { type ReactNode, type Ref, useCallback, useImperativeHandle, useState } from 'react';
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { BLACK_50 } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { type Choice, ContactChoice } from './ContactChoice';

export interface ContactPickerHandle {
  /** Shows a spinner on top of the open picker and blocks touches. */
  setLoading(loading: boolean): void;
  dismiss(): void;
}

export interface ContactPickerProps extends Choice {
  activeOpacity?: number;
  style?: StyleProp<ViewStyle>;
  /** A press on this content opens the picker. */
  children?: ReactNode;
  ref?: Ref<ContactPickerHandle>;
}

const CLOSED = { isOpen: false, isLoading: false };

/** Opens a contact picker when its children are pressed. */
export function ContactPicker({ ref, activeOpacity = 0.9, style, children, ...choice }: ContactPickerProps) {
  const [{ isOpen, isLoading }, setState] = useState(CLOSED);
  /** A new key for each opening resets the picker, even while the previous one slides away. */
  const [openings, setOpenings] = useState(0);
  const dismiss = useCallback(() => setState(CLOSED), []);
  useImperativeHandle(
    ref,
    () => ({ dismiss, setLoading: (loading) => setState((state) => ({ ...state, isLoading: loading })) }),
    [dismiss],
  );
  function open() {
    if (isOpen) return;
    setOpenings(openings + 1);
    setState((state) => ({ ...state, isOpen: true }));
  }
  return (
    <>
      <Touchable style={style} activeOpacity={activeOpacity} onPress={open}>
        {children}
      </Touchable>
      {openings ? (
        <ModalWindow visible={isOpen} animation="slide" onRequestClose={dismiss}>
          <ContactChoice key={openings} {...choice} isOpen={isOpen} isFirstOpening={openings === 1} onClose={dismiss} />
          {isLoading ? (
            <View style={styles.cover}>
              <ActivityIndicator color="white" size="large" />
            </View>
          ) : null}
        </ModalWindow>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ cover: { ...FLATTEN_STYLES.fillFullCenterAll, backgroundColor: BLACK_50 } });
