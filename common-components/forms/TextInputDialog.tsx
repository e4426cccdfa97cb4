/*
 * Wraps its children in a touchable that opens a modal window with one text field. The draft lives
 * in the inner Dialog, which is mounted only while open, so each opening starts from initText and
 * closing drops the draft. Both parts share one flat props object: the names in DIALOG_PROPS go to
 * the dialog, the rest to the touchable.
 */
import { omit, pick } from 'es-toolkit';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextInputProps, type ViewStyle } from 'react-native';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { commonLabels } from 'zelto-app-base/strings/common';
import { DIMMED_SCREEN, FieldCard } from './FieldCard';

interface DialogProps {
  titleDialog?: string;
  /** The current text. It can be confirmed only after a change. */
  initText?: string;
  titleButtonLeft?: string;
  titleButtonRight?: string;
  textInputProps?: TextInputProps;
  autoFocus?: boolean;
  modalStyle?: StyleProp<ViewStyle>;
  animationType?: 'none' | 'fade' | 'slide';
  /** Receives the text as typed. */
  onGetText?(text: string): void;
  onCloseButtonPress?(): void;
  /** Called when the back button is pressed. */
  onRequestClose?(): void;
}

function Dialog({ close, ...props }: DialogProps & { close(): void }) {
  const { initText, titleDialog, textInputProps, autoFocus = true, modalStyle, animationType = 'fade' } = props;
  const { titleButtonLeft, titleButtonRight = commonLabels.update } = props;
  // initText is read only on mount, but the confirm button compares the draft with its latest
  // value. Without an initText the state starts as undefined: typing 'L' and deleting it leaves
  // '', which differs from undefined and can be confirmed.
  const [text, setText] = useState(initText);
  // Builds a handler that runs the optional callback before closing, so a callback that throws
  // leaves the dialog open.
  const closeAfter = (call?: () => void) => () => {
    call?.();
    close();
  };
  // A press on the dimmed area goes straight to close, and so calls neither this callback nor
  // onCloseButtonPress.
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
  /** Disables editing, but presses are still reported. */
  disabled?: boolean;
  children?: ReactNode;
}

/**
 * satisfies checks that each entry is a dialog prop, but not that the list is complete. A new
 * dialog prop must be added here, or it goes to the touchable and never reaches Dialog.
 */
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

/** Opens a text dialog when its children are pressed. */
export function TextInputDialog<Data>({ disabled = false, onPress, ...props }: TextInputDialogProps<Data>) {
  const [isOpen, setOpen] = useState(false);
  // disabled is taken out of the props above and not passed to the touchable, which therefore
  // still reports presses. The caller's onPress runs before the dialog opens.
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
