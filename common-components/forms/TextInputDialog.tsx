import { omit, pick } from 'es-toolkit';
import { useState, type ReactNode } from 'react';
import { StyleSheet, TextInput, View, type StyleProp, type TextInputProps, type ViewStyle } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BUTTON_ROW, ROW_BUTTON } from 'common-components/buttons/buttonRow';
import { ButtonText } from 'common-components/buttons/ButtonText';
import {
  BLACK_50,
  BORDER,
  PRIMARY,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { commonLabels } from 'zelto-app-base/strings/common';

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
  const { titleButtonLeft = commonLabels.close, titleButtonRight = commonLabels.update } = props;
  const [text, setText] = useState(initText);
  const isUnchanged = text === initText;
  const closeAfter = (call?: () => void) => () => {
    call?.();
    close();
  };
  const closeOnBack = closeAfter(props.onRequestClose);
  return (
    <ModalWindow visible transparent animation={animationType} onRequestClose={closeOnBack}>
      <View style={[styles.layer, modalStyle]}>
        <Touchable
          accessibilityLabel={commonLabels.close}
          focusable={false}
          activeOpacity={1}
          hitSlop={null}
          style={StyleSheet.absoluteFill}
          onPress={close}
        />
        <View style={styles.card}>
          <ButtonText text={titleDialog} upperCase={false} color={TEXT_BLACK_PRIMARY} style={styles.title} />
          <TextInput
            {...TEXT_INPUT_DEFAULT_PROPS}
            accessibilityLabel={titleDialog}
            {...textInputProps}
            key={String(autoFocus)}
            value={text ?? ''}
            autoFocus={autoFocus}
            multiline={false}
            style={styles.field}
            onChangeText={setText}
          />
          <View style={BUTTON_ROW}>
            <BorderedButton
              text={titleButtonLeft}
              textColor={TEXT_BLACK_SECONDARY}
              borderColor={BORDER}
              style={BUTTON_STYLE}
              onPress={closeAfter(props.onCloseButtonPress)}
            />
            <BorderedButton
              text={titleButtonRight}
              textColor="white"
              borderColor="transparent"
              backgroundColor={isUnchanged ? TEXT_BLACK_HINT_DISABLE : PRIMARY}
              disabled={isUnchanged}
              style={BUTTON_STYLE}
              onPress={closeAfter(() => props.onGetText?.(text ?? ''))}
            />
          </View>
        </View>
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

const styles = StyleSheet.create({
  layer: { ...FLATTEN_STYLES.centerAllContainer, flex: 1, padding: MARGIN_H_LARGE, backgroundColor: BLACK_50 },
  card: {
    alignSelf: 'center',
    gap: MARGIN_H_MEDIUM,
    width: '100%',
    maxWidth: 400,
    padding: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: 'white',
  },
  title: { ...FLATTEN_STYLES.subtitle1Text, textAlign: 'center' },
  field: {
    ...FLATTEN_STYLES.body1Text,
    minHeight: 44,
    paddingHorizontal: MARGIN_H,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
    color: TEXT_BLACK_PRIMARY,
  },
  button: { minHeight: 40 },
});

const BUTTON_STYLE = [ROW_BUTTON, styles.button];
