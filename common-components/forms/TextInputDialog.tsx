import { omit, pick } from 'es-toolkit';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextInputProps, type ViewStyle } from 'react-native';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { commonLabels } from 'zelto-app-base/strings/common';
import { DIMMED_SCREEN, FieldCard } from './FieldCard';

interface DialogProps {
  titleDialog?: string;
  /** What is edited: with the same text there is nothing to confirm. */
  initText?: string;
  titleButtonLeft?: string;
  titleButtonRight?: string;
  textInputProps?: TextInputProps;
  autoFocus?: boolean;
  modalStyle?: StyleProp<ViewStyle>;
  animationType?: 'none' | 'fade' | 'slide';
  /** Gets the text as it was typed. */
  onGetText?(text: string): void;
  onCloseButtonPress?(): void;
  /** Back was pressed. */
  onRequestClose?(): void;
}

function Dialog({ close, ...props }: DialogProps & { close(): void }) {
  const { initText, titleDialog, textInputProps, autoFocus = true, modalStyle, animationType = 'fade' } = props;
  const { titleButtonLeft, titleButtonRight = commonLabels.update } = props;
  const [text, setText] = useState(initText);
  const closeAfter = (call?: () => void) => () => {
    call?.();
    close();
  };
  const closeOnBack = closeAfter(props.onRequestClose);
  return (
    <ModalWindow visible transparent animation={animationType} onRequestClose={closeOnBack}>
      <View style={[DIMMED_SCREEN, modalStyle]}>
        <Touchable
          accessibilityLabel={commonLabels.close}
          focusable={false}
          activeOpacity={1}
          hitSlop={null}
          style={StyleSheet.absoluteFill}
          onPress={close}
        />
        <FieldCard
          key={String(autoFocus)}
          title={titleDialog}
          field={{ ...textInputProps, value: text ?? '', autoFocus, multiline: false, onChangeText: setText }}
          leftLabel={titleButtonLeft}
          rightLabel={titleButtonRight}
          disabled={text === initText}
          onClose={closeAfter(props.onCloseButtonPress)}
          onConfirm={closeAfter(() => props.onGetText?.(text ?? ''))}
        />
      </View>
    </ModalWindow>
  );
}

export interface TextInputDialogProps<Data> extends DialogProps, Omit<TouchableProps<Data>, keyof DialogProps> {
  /** Nothing can be edited, but a press is still told of. */
  disabled?: boolean;
  children?: ReactNode;
}

const DIALOG_PROPS = [
  'titleDialog',
  'initText',
  'titleButtonLeft',
  'titleButtonRight',
  'textInputProps',
  'autoFocus',
  'modalStyle',
  'animationType',
  'onGetText',
  'onCloseButtonPress',
  'onRequestClose',
] as const satisfies (keyof DialogProps)[];

/** Makes a button of what is drawn in it: a press on it lets a line of text be edited. */
export function TextInputDialog<Data>({ disabled = false, onPress, ...props }: TextInputDialogProps<Data>) {
  const [isOpen, setOpen] = useState(false);
  function press(data: Data) {
    onPress?.(data);
    if (!disabled) setOpen(true);
  }
  return (
    <>
      <Touchable {...omit(props, DIALOG_PROPS)} onPress={press} />
      {isOpen ? <Dialog {...pick(props, DIALOG_PROPS)} close={() => setOpen(false)} /> : null}
    </>
  );
}
