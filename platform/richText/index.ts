export type { Mention, RichTag } from './content';
export type { RichTextChange } from './Field';
export { clearText, type RichTextCommands, RNTRichTextInput, type RNTRichTextInputProps } from './RNTRichTextInput';
