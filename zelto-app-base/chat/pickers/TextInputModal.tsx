import { omit } from 'es-toolkit';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BUTTON_ROW, ROW_BUTTON } from 'common-components/buttons/buttonRow';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { BLACK_50, BORDER, PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BaseScreen, type ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Beside its own, it takes what text fields do. */
export interface TextInputModalProps extends TextInputProps {
  title?: string;
  leftButtonLabel?: string;
  rightButtonLabel?: string;
  /** What the field begins with. */
  initText?: string;
  /** Gets the text as it was typed; what the field began with when nothing was. */
  resolve?(text: string | undefined): void;
  reject?(): void;
}

const OWN_PROPS = [
  'title',
  'leftButtonLabel',
  'rightButtonLabel',
  'initText',
  'resolve',
  'reject',
  'componentId',
  'onComponentDidMount',
  'onDestroy',
] as const satisfies (keyof (TextInputModalProps & ScreenProps))[];

/** Asks for a text. */
export class TextInputModal extends BaseScreen<TextInputModalProps> {
  private text = this.props.initText;

  private readonly changeText = (text: string) => {
    this.text = text;
  };

  private readonly cancel = () => {
    this.props.reject?.();
    dismissModal(this.props.componentId);
  };

  private readonly submit = () => {
    this.props.resolve?.(this.text);
    dismissModal(this.props.componentId);
  };

  override render() {
    const { title, leftButtonLabel = commonLabels.close, rightButtonLabel = commonLabels.done, initText } = this.props;
    return (
      <View style={styles.layer}>
        <View role="dialog" aria-label={title} style={styles.card}>
          <ButtonText text={title} upperCase={false} color={TEXT_BLACK_SECONDARY} style={styles.title} />
          <TextInput
            {...TEXT_INPUT_DEFAULT_PROPS}
            accessibilityLabel={title}
            {...omit(this.props, OWN_PROPS)}
            defaultValue={initText}
            style={styles.field}
            onChangeText={this.changeText}
          />
          <View style={BUTTON_ROW}>
            <BorderedButton
              text={leftButtonLabel}
              textColor={TEXT_BLACK_SECONDARY}
              borderColor={BORDER}
              style={BUTTON_STYLE}
              onPress={this.cancel}
            />
            <BorderedButton
              text={rightButtonLabel}
              textColor="white"
              borderColor="transparent"
              backgroundColor={PRIMARY}
              style={BUTTON_STYLE}
              onPress={this.submit}
            />
          </View>
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  layer: { flex: 1, justifyContent: 'center', paddingHorizontal: 3 * MARGIN_H, backgroundColor: BLACK_50 },
  card: {
    gap: MARGIN_H_MEDIUM,
    padding: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: 'white',
  },
  title: { textAlign: 'center' },
  field: {
    ...FLATTEN_STYLES.body1Text,
    minHeight: 44,
    maxHeight: DeviceInfo.screenHeight / 3,
    padding: MARGIN_H,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
    color: TEXT_BLACK_PRIMARY,
  },
  button: { minHeight: 40 },
});

const BUTTON_STYLE = [ROW_BUTTON, styles.button];
