export type { Mention, RichTag } from './content';
export type { RichTextChange } from './Field';
export { clearText, RNTRichTextInput, type RichTextCommands } from './RNTRichTextInput';
