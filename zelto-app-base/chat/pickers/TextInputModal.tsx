/*
 * Shows a text field in a card on a dimmed screen and answers through two callbacks. Typing only
 * updates a field of the class, confirming passes that text to `resolve`, and closing calls
 * `reject`; both then dismiss the modal. Props that aren't the modal's own go on to the text
 * field.
 */
import { omit } from 'es-toolkit';
import { type TextInputProps, View } from 'react-native';
import { DIMMED_SCREEN, FieldCard } from 'common-components/forms/FieldCard';
import { BaseScreen, type ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Also accepts all props of a text input. */
export interface TextInputModalProps extends TextInputProps {
  title?: string;
  leftButtonLabel?: string;
  rightButtonLabel?: string;
  initText?: string;
  /** Receives the text as typed, or the initial text if unchanged. */
  resolve?(text: string | undefined): void;
  reject?(): void;
}

/**
 * Names the props that must not reach the text field. A prop added to the modal or to the screen
 * has to be added here as well: `satisfies` checks that each name exists, not that the list is
 * complete.
 */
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

/** Asks the user for a text. */
export class TextInputModal extends BaseScreen<TextInputModalProps> {
  /**
   * Needs no state, because the input is uncontrolled: it starts from `defaultValue` and keeps its
   * own text, so typing doesn't render this screen again.
   */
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
    const { title, leftButtonLabel, rightButtonLabel = commonLabels.done, initText } = this.props;
    // In `field`, the last two props come after the spread, so they replace a `defaultValue` or
    // `onChangeText` given by the caller.
    return (
      <View style={DIMMED_SCREEN}>
        <FieldCard
          title={title}
          field={{ ...omit(this.props, OWN_PROPS), defaultValue: initText, onChangeText: this.changeText }}
          leftLabel={leftButtonLabel}
          rightLabel={rightButtonLabel}
          onClose={this.cancel}
          onConfirm={this.submit}
        />
      </View>
    );
  }
}
