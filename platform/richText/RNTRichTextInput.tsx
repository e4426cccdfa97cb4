/*
 * Renders an editable text field out of stacked layers and leaves the editing to one `Field`
 * object that lives as long as the component. Layout effects pass the current props to it after
 * each render and attach it to the elements on mount, while React itself renders no children into
 * the editable element. A parent steers the field through the commands on its ref, which forward
 * to the same `Field`. A module-wide map from the outer element to its `Field` lets `clearText` do
 * its work with only the handle from `getNodeHandler`.
 */
import { type CSSProperties, type Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, type TextInputProps, type TextStyle, View, type ViewStyle } from 'react-native';
import type { Mention, RichTag } from './content';
import { Field, type FieldProps } from './Field';

export interface RichTextCommands {
  setInitValue(text: string, tags: readonly Mention[]): void;
  addRichTag(tag: RichTag): void;
  /** Works without the focus, so the app's own keyboards stay open. */
  insertText(text: string): void;
  focusRNTRichText(): void;
  blurRNTRichText(): void;
  /** Call this if no name matches the last `suggestionText`. */
  onNoTag(): void;
  /** For measuring the field, and for `clearText`. */
  getNodeHandler(): HTMLElement | null;
}

type TextInputDefaults = Pick<
  TextInputProps,
  'accessibilityLabel' | 'autoCapitalize' | 'autoCorrect' | 'returnKeyType' | 'spellCheck' | 'testID'
>;

export interface RNTRichTextInputProps extends TextInputDefaults, FieldProps {
  placeholder?: string;
  placeholderTextColor?: string;
  selectionColor?: string;
  autoFocus?: boolean;
  style?: StyleProp<TextStyle>;
  ref?: Ref<RichTextCommands>;
}

/**
 * Weak keys let an entry go once its element is no longer referenced, so unmounting needs no
 * delete.
 */
const fields = new WeakMap<HTMLElement, Field>();

/** Clears the field with this handle. */
export function clearText(handle: HTMLElement | null): void {
  // Null or a handle that no field has registered does nothing.
  if (handle) fields.get(handle)?.start('', []);
}

/**
 * `ref` is taken out here, so the props handed to the field don't contain it.
 */
export function RNTRichTextInput({ ref, ...props }: RNTRichTextInputProps) {
  const { accessibilityLabel, autoFocus, placeholder, returnKeyType, selectionColor } = props;
  const view = useRef<View>(null);
  const backdrop = useRef<HTMLDivElement>(null);
  const hint = useRef<HTMLDivElement>(null);
  const text = useRef<HTMLDivElement>(null);
  // The state initializer keeps one `Field` over all renders. `useRef(new Field())` would create
  // another on each render and drop it.
  const [field] = useState(() => new Field());
  // On the web, the ref of a `View` holds a DOM element although its type says otherwise, hence
  // the double cast.
  const getNodeHandler = () => view.current as unknown as HTMLElement | null;

  // Without a dependency list this runs after every render. It has to stay first: effects run in
  // order, so those below call a field that already has the current props.
  useLayoutEffect(() => {
    field.update(props);
  });
  // React fills the refs before layout effects run, so none of them is null here. What `attach`
  // returns becomes the cleanup on unmount.
  useLayoutEffect(() => {
    const element = getNodeHandler()!;
    fields.set(element, field);
    return field.attach({ view: element, backdrop: backdrop.current!, hint: hint.current!, text: text.current! });
  }, [field]);
  useLayoutEffect(() => field.drawMarks(), [field, props.maxLength, props.overLimitColor, props.hashTagColor]);
  // `style` may be a nested array that is new on each render. Flattening it yields a plain value
  // that the next effect can compare, so it runs only if the maximum really changes.
  const { maxHeight } = StyleSheet.flatten(props.style) ?? {};
  useLayoutEffect(() => field.reportSize(), [field, maxHeight]);
  // Comes after the effect that attaches the elements, since there is nothing to focus before. It
  // also runs if `autoFocus` turns true later.
  useLayoutEffect(() => {
    if (autoFocus) field.focus();
  }, [field, autoFocus]);

  // The commands can outlive many renders, because `field` never changes and `getNodeHandler`
  // reads the ref only when it is called.
  useImperativeHandle(
    ref,
    () => ({
      setInitValue: (value, tags) => field.start(value, tags),
      addRichTag: (tag) => field.addTag(tag),
      insertText: (inserted) => field.insertText(inserted),
      focusRNTRichText: () => field.focus(),
      blurRNTRichText: () => field.blur(),
      onNoTag: () => field.forgetName(),
      getNodeHandler,
    }),
    [field],
  );

  return (
    <View ref={view} style={[styles.view, props.style as StyleProp<ViewStyle>]}>
      <div style={layers}>
        <div ref={backdrop} aria-hidden style={{ ...behind, color: 'transparent' }} />
        <div ref={hint} aria-hidden style={{ ...behind, ...oneLine, color: props.placeholderTextColor }}>
          {placeholder}
        </div>
        <div
          ref={text}
          contentEditable="plaintext-only"
          role="textbox"
          aria-multiline
          aria-label={accessibilityLabel ?? placeholder}
          autoCapitalize={props.autoCapitalize}
          autoCorrect={props.autoCorrect === false ? 'off' : undefined}
          spellCheck={props.spellCheck}
          enterKeyHint={returnKeyType as 'send' | undefined}
          data-testid={props.testID}
          style={{ ...editable, caretColor: selectionColor }}
        />
      </div>
    </View>
  );
}

/**
 * The cast is needed for web-only properties such as `scrollbarWidth`, which the types of React
 * Native lack.
 */
const styles = StyleSheet.create({
  view: {
    fontFamily: 'System',
    fontSize: 14,
    overflowX: 'hidden',
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    scrollbarWidth: 'none',
    cursor: 'text',
  } as object,
});

/**
 * Without `flexShrink: 0`, a view at its maximum height could squeeze the layers instead of
 * scrolling them. The relative position makes this the box that `inset: 0` in `behind` refers to.
 */
const layers: CSSProperties = { position: 'relative', flexShrink: 0 };
// "pre-wrap" looks the same, but Chromium takes seconds for long texts with accents
const wrapped: CSSProperties = { whiteSpace: 'break-spaces', overflowWrap: 'break-word' };
/**
 * Shares `wrapped` with the editable layer so that lines break at the same places. Being absolute,
 * it adds no height, and touches pass through to the text.
 */
const behind: CSSProperties = { ...wrapped, position: 'absolute', inset: 0, pointerEvents: 'none' };
// keeps a long placeholder from increasing the height
const oneLine: CSSProperties = { whiteSpace: 'nowrap', overflowX: 'clip', textOverflow: 'ellipsis' };
const editable: CSSProperties = {
  ...wrapped,
  position: 'relative',
  // otherwise Chromium gives an empty field that was drawn on an inert page no height, even later
  minHeight: '1lh',
  outline: 'none',
  userSelect: 'text',
  WebkitUserSelect: 'text',
};
