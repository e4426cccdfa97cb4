/*
 * Connects a text field to one value in a form of the store. Typing dispatches the new text, and
 * the field then shows what the store holds, so other code can fill or clear it through the form.
 */
import { TextInput, type StyleProp, type TextInputProps, type TextStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { PRIMARY } from 'common-components/theme/colors';
import { getForm } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';

/**
 * `value` and `onChangeText` are left out because the store provides the one and the component
 * needs the other.
 */
export interface FormTextInputProps extends Omit<TextInputProps, 'value' | 'onChangeText'> {
  /** The form and field that store the text. */
  form: string;
  valueName: string;
  textStyle?: StyleProp<TextStyle>;
  onTextChange?(text: string): void;
}

/** Text field whose value is stored in a form. */
export function FormTextInput({ form, valueName, style, textStyle, onTextChange, ...input }: FormTextInputProps) {
  const value = useSelector((state: RootState) => getForm(form, null, state)[valueName]);
  const dispatch = useDispatch<Dispatch>();
  // The store is updated first, so `onTextChange` can already read the new text from the form.
  function change(text: string) {
    dispatch(changeValue(form, valueName, text));
    onTextChange?.(text);
  }
  // The properties above `input` are defaults that a caller can override. A value that isn't a
  // string, such as one not set yet, is shown as empty text, which keeps the field controlled.
  return (
    <TextInput
      autoCapitalize="sentences"
      autoCorrect={false}
      clearTextOnFocus={false}
      keyboardType="default"
      selectionColor={PRIMARY}
      underlineColorAndroid="transparent"
      {...input}
      value={typeof value === 'string' ? value : ''}
      style={[style, textStyle]}
      onChangeText={change}
    />
  );
}
