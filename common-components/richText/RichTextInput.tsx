import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { HASH_TAG_BACKGROUND_COLOR, PRIMARY_DARK, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { animateNextLayout, measure, type Measured } from 'platform/layout';
import { type RichTag, type RichTextCommands, RNTRichTextInput, type RNTRichTextInputProps } from 'platform/richText';
import { lengthenYoutubeLinks } from 'zelto-app-base/model/mediaCodes';
import { composeLetters, extractPeopleTags, isBlank } from 'zelto-app-base/model/text';
import type { ContactState } from 'zelto-app-base/people/state';

/** Commands for the field. They do nothing while it isn't editable. */
export interface RichTextInputHandle {
  focus(): void;
  blur(): void;
  /** Replaces the word that is being typed with a mention. */
  onAddPeopleTag(tag: Omit<RichTag, 'color'> & { color?: string }): void;
  onInsertText(text: string): void;
  /** Call this if no name matches the word that is being typed. */
  onNoTag(): void;
  /** For `clearText` of the platform. */
  getNodeHandler(): HTMLElement | null;
  measure(): Promise<Measured | undefined>;
  isFocused(): boolean;
}

export interface RichTextInputProps extends Omit<RNTRichTextInputProps, 'ref' | 'onChangeText' | 'onContentSizeChange'> {
  editable?: boolean;
  /** The initial text. Later values are used only until something has been typed or set. */
  value?: string | null;
  /** Used for the names of the people mentioned in `value`. */
  contacts?: ContactState['contacts'] | null;
  phoneBook?: ContactState['phoneBook'] | null;
  /** `length` counts mentions as they are shown. */
  onChangeText?(text: string, length: number): void;
  /** Called with the word that may be the beginning of a mention, or null. */
  onSuggestPeople?(suggestionText: string | null): void;
  ref?: Ref<RichTextInputHandle>;
}

const LEAST_HEIGHT = 37;

/** Styles of the text; all others belong to the container. */
const TEXT_STYLE = ['fontSize', 'textAlign', 'color', 'fontWeight', 'letterSpacing', 'lineHeight'] as const;
const FIELD_STYLE = ['minHeight', 'maxHeight', ...TEXT_STYLE] as const;

function splitStyle(style: StyleProp<TextStyle>, inner: readonly (keyof TextStyle)[]): [TextStyle, ViewStyle] {
  const entries = Object.entries(StyleSheet.flatten(style) ?? {});
  const isInner = ([name]: [string, unknown]) => inner.includes(name as keyof TextStyle);
  return [Object.fromEntries(entries.filter(isInner)), Object.fromEntries(entries.filter((entry) => !isInner(entry)))];
}

/** A text field with mentions. Its height adjusts to the text. */
export function RichTextInput(props: RichTextInputProps) {
  const { editable = true, value, contacts, phoneBook, style, ref, onChangeText, onSuggestPeople, ...field } = props;
  const { placeholder, placeholderTextColor, onFocus, onBlur } = field;
  const native = useRef<RichTextCommands>(null);
  const [height, setHeight] = useState<number>();
  const writtenText = useRef<string>(undefined);
  const [label, setLabel] = useState<string>();
  const isFocused = useRef(false);
  const awaitsValue = useRef(true);

  useEffect(() => {
    const beginning = writtenText.current ?? value;
    if (!awaitsValue.current || isBlank(beginning) || !native.current) return;
    awaitsValue.current = false;
    const { text, tagInfos = [] } = extractPeopleTags(beginning, contacts, phoneBook);
    const tags = tagInfos.map(({ name, tagText, displayStart, displayEnd }) => ({
      label: name,
      value: tagText,
      color: PRIMARY_DARK,
      start: displayStart,
      end: displayEnd,
    }));
    native.current.setInitValue(text ?? '', tags);
  });

  // not on every letter, so that typing redraws only the field's own text
  useLayoutEffect(() => {
    if (editable) return;
    setLabel(writtenText.current);
    // the next editable field continues with this text
    awaitsValue.current = true;
  }, [editable]);

  useImperativeHandle(ref, () => {
    const commands = () => (editable ? native.current : null);
    return {
      focus: () => commands()?.focusRNTRichText(),
      blur: () => commands()?.blurRNTRichText(),
      onAddPeopleTag: (tag) => commands()?.addRichTag({ ...tag, color: tag.color ?? TEXT_BLACK_PRIMARY }),
      onInsertText: (text) => commands()?.insertText(text),
      onNoTag: () => commands()?.onNoTag(),
      getNodeHandler: () => native.current?.getNodeHandler() ?? null,
      measure: () => measure(native.current?.getNodeHandler()),
      isFocused: () => isFocused.current,
    };
  }, [editable]);

  if (!editable) {
    const text = [label, value].find((candidate) => !isBlank(candidate));
    const [textStyle, containerStyle] = splitStyle(style, TEXT_STYLE);
    return (
      <View style={[containerStyle, { height, justifyContent: 'center' }]}>
        <Text style={[textStyle, !text && [styles.hint, { color: placeholderTextColor }]]}>{text ?? placeholder}</Text>
      </View>
    );
  }
  const [fieldStyle, containerStyle] = splitStyle(style, FIELD_STYLE);
  return (
    <View style={[containerStyle, styles.container, { height }]}>
      <RNTRichTextInput
        {...field}
        ref={native}
        hashTagColor={HASH_TAG_BACKGROUND_COLOR}
        style={[styles.field, fieldStyle]}
        onChangeText={({ text, length, suggestionText }) => {
          awaitsValue.current = false;
          writtenText.current = text;
          onChangeText?.(composeLetters(lengthenYoutubeLinks(text)), length);
          onSuggestPeople?.(suggestionText);
        }}
        onContentSizeChange={({ contentSize }) => {
          if (contentSize.height === height) return;
          // a new field has nothing to move yet, and storing all positions would delay the screen it is on
          if (height !== undefined) animateNextLayout();
          setHeight(contentSize.height);
        }}
        onFocus={() => {
          isFocused.current = true;
          onFocus?.();
        }}
        onBlur={() => {
          isFocused.current = false;
          onBlur?.();
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  container: { alignItems: 'stretch', justifyContent: 'flex-start' },
  field: {
    flex: 1,
    minHeight: LEAST_HEIGHT,
    // centres a single line within the minimum height
    paddingVertical: 8,
    // fades out lines that are scrolled past the edge
    maskImage: 'linear-gradient(transparent 2px, black 8px, black calc(100% - 8px), transparent calc(100% - 2px))',
  },
  hint: { textAlign: 'center', marginVertical: MARGIN_V },
});
