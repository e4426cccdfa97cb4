/*
 * Draws the composer bar with its text field, photo and sticker buttons and microphone, and
 * decides which keyboard sits below it. renderBar builds the bar, and KeyboardAccessoryHost shows
 * it together with the custom keyboard named by useCustomKeyboard. The typed text is kept in a ref
 * with just a hasText flag in state, so a letter needn't redraw the bar. Focus, custom keyboards
 * and recording are reported to change from useEditing, and the owner's handle reads the resulting
 * uses. Words that may become mentions go from the field to Suggestions, which sends the chosen
 * tag back through the field's ref.
 */
import { pick } from 'es-toolkit';
import { useEffect, useImperativeHandle, useRef, useState, type ReactNode, type Ref, type RefObject } from 'react';
import { Animated, StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { RichTextInput, type RichTextInputHandle, type RichTextInputProps } from 'common-components/richText/RichTextInput';
import { INPUT_BACKGROUND, PRIMARY, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { BODY1_TEXT_INPUT, FILL_FULL, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { whenIdle } from 'platform/idle';
import { clearText } from 'platform/richText';
import type { Subscription } from 'platform/subscription';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isBlank } from 'zelto-app-base/model/text';
import { commonLabels } from 'zelto-app-base/strings/common';
import { NAME_INSTANT_PHOTO_LIST, NAME_STICKER_GALLERY } from './customKeyboards';
import type { InstantPhotoListProps } from './InstantPhotoList';
import { KeyboardAccessoryHost, type KeyboardAccessoryHostProps } from './KeyboardAccessoryHost';
import type { MediaPickerButtonProps } from './MediaPickerButton';
import { toRichTag } from './people';
import { PeopleTagSuggestions, type PickedPerson } from './PeopleTagSuggestions';
import type { VoiceCallbacks } from './pushToTalk';
import type { StickerGalleryProps } from './StickerGallery';
import { ToolbarActionButton } from './ToolbarActionButton';
import { useCustomKeyboard } from './useCustomKeyboard';
import { useEditing, type EditingCallbacks } from './useEditing';
import { VoiceRecorder, type VoiceRecorderHandle } from './VoiceRecorder';

/**
 * Joins the recorder's two methods to those of the field. While no VoiceRecorder is mounted,
 * cancelRecording and commitRecording do nothing.
 */
export interface RichInputToolbarHandle extends VoiceRecorderHandle {
  focus(): void;
  /** Closes any open keyboard. */
  blur(): void;
  /** Contains an encoded tag for each mention. */
  getText(): string | null | undefined;
  clearText(): void;
  onInsertText(text: string): void;
  /** Called when no name matches the typed word. */
  onNoTag(): void;
  /**
   * Answers from uses, which the field's focus and blur events update, and doesn't ask the field
   * itself.
   */
  isTextInputFocus(): boolean;
  isAccessoryOpening(): boolean;
  /**
   * Covers writing and choosing but not recording, so it is false while a voice note is made with
   * the field blurred and no custom keyboard chosen.
   */
  isEditing(): boolean;
}

/**
 * Copied unchanged to the field. The array also builds the FieldProps type, so a name added here
 * becomes a prop of the toolbar and reaches the input in one step.
 */
const FIELD_PROPS = ['returnKeyType', 'editable', 'maxLength', 'overLimitColor'] as const;

/**
 * Handed to KeyboardAccessoryHost as they are and, like FIELD_PROPS, also the source of their own
 * prop types.
 */
const HOST_PROPS = ['routeKey', 'initKeyboardHeight', 'animatedHeight', 'safeViewBackgroundColor'] as const;

/**
 * The names after FIELD_PROPS are listed apart because the toolbar wraps them or gives them a
 * fallback before they get to the input.
 */
type FieldProps = Pick<
  RichTextInputProps,
  (typeof FIELD_PROPS)[number] | 'placeholder' | 'placeholderTextColor' | 'onChangeText' | 'onFocus' | 'onBlur'
>;

/**
 * Called as a plain function with the toolbar's props, not mounted as a component, so hooks inside
 * a slot would belong to whichever component runs renderBar.
 */
type Slot = (props: RichInputToolbarProps) => ReactNode;

export interface RichInputToolbarProps
  extends
    FieldProps,
    EditingCallbacks,
    VoiceCallbacks,
    Pick<MediaPickerButtonProps, 'onPickMedias'>,
    Pick<KeyboardAccessoryHostProps, (typeof HOST_PROPS)[number]> {
  theme?: { tintColor: string };
  /** Drawn on top of the bar while it isn't editable. */
  renderDisableLayer?(): ReactNode;
  /** Initial text. */
  initValue?: string | null;
  /** If there is no placeholder, one of these is shown in the empty field. */
  hintStrings?: readonly string[];
  maxHeight?: number;
  textInputStyle?: StyleProp<TextStyle>;
  textInputContainerStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  autoFocus?: boolean;
  /** Whether to fade in. */
  animatedAppearance?: boolean;
  accessoryRef?: Ref<View>;
  tagSuggestionEnable?: boolean;
  /** Whether to show buttons for photos. */
  attachmentEnable?: boolean;
  /** Whether voice notes can be recorded while the field is empty. */
  voiceRecordEnable?: boolean;
  /** Id of the conversation, post or comment. */
  id?: string;
  instantPhotoProps?: InstantPhotoListProps;
  stickerProps?: StickerGalleryProps;
  /** Called before photos are offered or passed on. False prevents it. */
  isAllowMediaButtonPress?(): boolean;
  /** Slots above the bar, at its top, and behind its field. */
  renderAboveBar?: Slot;
  Attachments?: Slot;
  CommitButton?: Slot;
  onToolbarHeightChange?(height: number): void;
  ref?: Ref<RichInputToolbarHandle>;
}

const FOCUS_DELAY = 100;
const FADE_TIME = 300;
/**
 * A screen 844 high gives 105.5, which fitLines turns into 37 + 21 * 3 = 100, the height of four
 * lines.
 */
const MAX_FIELD_HEIGHT = DeviceInfo.fullScreenHeight / 8;
const LINE_HEIGHT = 21;
/**
 * Height of a field with one line; fitLines adds LINE_HEIGHT for each further one. It rounds to
 * the nearest line, so the result may exceed what was asked: a maxHeight of 90 gives Math.round(53
 * / 21) = 3 and thus 100.
 */
const LEAST_FIELD_HEIGHT = 37;

/** The nearest height at which no line is cut off. */
const fitLines = (height: number) => LEAST_FIELD_HEIGHT + LINE_HEIGHT * Math.round((height - LEAST_FIELD_HEIGHT) / LINE_HEIGHT);

/** Input bar for comments and messages, with custom keyboards for stickers, GIFs and photos. */
export function RichInputToolbar(props: RichInputToolbarProps) {
  const { theme, editable = true, initValue, hintStrings, placeholder, placeholderTextColor, ref } = props;
  const { tagSuggestionEnable = true, attachmentEnable = true, animatedAppearance = false, autoFocus = false } = props;
  const tint = theme?.tintColor ?? PRIMARY;
  const field = useRef<RichTextInputHandle>(null);
  // The text the field reported last. It is undefined until the first change and null right after
  // clearText.
  const text = useRef<string | null>(undefined);
  const keyboard = useCustomKeyboard();
  // Shows the camera button beside the photo button. It is set when the photo keyboard is chosen,
  // and choosing stickers next doesn't reset it; the dismissal of the accessory keyboard does.
  const [isExpanded, setExpanded] = useState(false);
  // Hides the microphone. It starts from initValue, since the text ref is still undefined on the
  // first render.
  const [hasText, setHasText] = useState(!isBlank(initValue));
  const voice = useRef<VoiceRecorderHandle>(null);
  const suggestions = useRef<SuggestionsHandle>(null);
  // Picked once in the state initializer, so the hint doesn't change between renders. With three
  // strings, a time of 1000 ms gives 1000 % 3 = 1, the second string. An empty list gives NaN as
  // the index and so no hint.
  const [hint] = useState(() => hintStrings?.[Date.now() % hintStrings.length]);
  const { uses, change } = useEditing(props);
  const isStickersOpen = keyboard.name === NAME_STICKER_GALLERY;
  // A missing callback gives undefined, which differs from false, so photos are allowed by
  // default.
  const isAllowed = () => props.isAllowMediaButtonPress?.() !== false;

  // The cleanup clears the timer, so a bar that unmounts within the delay doesn't try to take the
  // focus afterwards.
  useEffect(() => {
    if (!autoFocus) return undefined;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY);
    return () => clearTimeout(timer);
  }, [autoFocus]);

  // The focus requested here can run the field's onFocus, which calls giveWay once more, so
  // giveWay has to tolerate a second call.
  function returnToField() {
    keyboard.giveWay();
    field.current?.focus();
  }

  /** Pressing the button of an open keyboard goes back to the text field. */
  function choose(name: string) {
    if (keyboard.name === name) return returnToField();
    // Marked before the keyboard opens, so that isEditing stays true if the field loses its focus
    // during the switch.
    change('choosing', true);
    if (name === NAME_INSTANT_PHOTO_LIST) setExpanded(true);
    keyboard.open(name);
  }

  // Has no dependency list, so the handle is rebuilt after each render and its methods see the
  // current uses and keyboard.
  useImperativeHandle(ref, () => ({
    focus: () => field.current?.focus(),
    blur() {
      keyboard.close();
      field.current?.blur();
    },
    getText: () => text.current,
    // The inner call runs the imported clearText, not this method, because a method's name in an
    // object literal isn't a variable in its body. The ref is emptied first, so getText needn't
    // wait for the field to report the change.
    clearText() {
      text.current = null;
      clearText(field.current?.getNodeHandler() ?? null);
    },
    onInsertText: (inserted) => field.current?.onInsertText(inserted),
    onNoTag: () => field.current?.onNoTag(),
    isTextInputFocus: () => uses.has('writing'),
    isAccessoryOpening: () => uses.has('choosing'),
    isEditing: () => uses.has('writing') || uses.has('choosing'),
    cancelRecording: () => voice.current?.cancelRecording(),
    commitRecording: () => voice.current?.commitRecording(),
  }));

  // The camera opens by itself, so isAllowed is asked when its photos arrive. For the photo
  // keyboard it is asked on the press, before choose runs.
  const mediaButtons = (
    <>
      {isExpanded ? (
        <ToolbarActionButton
          action="camera"
          tintColor={tint}
          reversedColor
          onPickMedias={(medias) => isAllowed() && props.onPickMedias?.(medias)}
        />
      ) : null}
      <ToolbarActionButton
        action="photo"
        tintColor={tint}
        reversedColor={keyboard.name !== NAME_INSTANT_PHOTO_LIST}
        onPress={() => isAllowed() && choose(NAME_INSTANT_PHOTO_LIST)}
      />
    </>
  );

  // Later props win: the shared defaults come first, then the toolbar's own props, then the values
  // worked out here. In the style, textInputStyle comes last and can therefore override maxHeight.
  const input = (
    <RichTextInput
      {...TEXT_INPUT_DEFAULT_PROPS}
      {...pick(props, FIELD_PROPS)}
      ref={field}
      value={initValue}
      placeholder={placeholder ?? hint}
      placeholderTextColor={placeholderTextColor ?? TEXT_INPUT_DEFAULT_PROPS.placeholderTextColor}
      selectionColor={tint}
      style={[styles.text, { maxHeight: fitLines(props.maxHeight ?? MAX_FIELD_HEIGHT) }, props.textInputStyle]}
      onChangeText={(written, length) => {
        // Stored before the owner's onChangeText runs, so a getText call from that callback
        // already gives the new text.
        text.current = written;
        // A single space counts as text here. Setting the same boolean again causes no redraw, so
        // this line costs nothing from the second letter on.
        setHasText(Boolean(written));
        props.onChangeText?.(written, length);
      }}
      onSuggestPeople={(word) => suggestions.current?.suggest(word)}
      onFocus={() => {
        // The owner hears of the focus before 'writing' is set, so isTextInputFocus may still be
        // false inside its onFocus.
        props.onFocus?.();
        keyboard.giveWay();
        change('writing', true);
      }}
      onBlur={() => {
        props.onBlur?.();
        change('writing', false);
      }}
    />
  );

  // The row is hidden if this gives a layer. Without one, a bar that isn't editable keeps its row
  // visible beneath an empty view.
  const cover = editable ? undefined : props.renderDisableLayer?.();
  // VoiceRecorder stays mounted while text is typed and is just told to hide, which keeps its ref
  // and its state. Suggestions and attachments sit outside the row, so the covered style doesn't
  // hide them.
  const renderBar = () => (
    <Appearance isAnimated={animatedAppearance} viewRef={props.accessoryRef}>
      {props.renderAboveBar?.(props)}
      <View style={[styles.bar, props.style]}>
        {props.Attachments?.(props)}
        {tagSuggestionEnable ? <Suggestions ref={suggestions} field={field} /> : null}
        <View style={[styles.row, cover ? styles.covered : null]}>
          <View style={styles.buttons}>{attachmentEnable ? mediaButtons : null}</View>
          <View style={[styles.field, props.textInputContainerStyle]}>
            {input}
            <Touchable
              accessibilityLabel={commonLabels.stickerTab}
              aria-expanded={isStickersOpen}
              style={styles.emoji}
              onPress={() => choose(NAME_STICKER_GALLERY)}
            >
              <AppIcon name={isStickersOpen ? 'emoji' : 'emoji-outline'} size={24} color={tint} />
            </Touchable>
          </View>
          {props.CommitButton ? <View style={styles.commit}>{props.CommitButton(props)}</View> : null}
          {props.voiceRecordEnable ? (
            <VoiceRecorder
              {...pick(props, ['id', 'onStartRecordVoice', 'onCancelRecordVoice', 'onRecordVoice'])}
              ref={voice}
              tintColor={tint}
              isHidden={hasText}
              onUse={(isUsed) => change('recording', isUsed)}
            />
          ) : null}
        </View>
        {editable ? null : <View style={FILL_FULL}>{cover}</View>}
      </View>
    </Appearance>
  );

  // kbInitialProps depends on the sticker check alone, so the photo props are passed even while no
  // keyboard is open. A further custom keyboard would need its own case here.
  return (
    <KeyboardAccessoryHost
      {...pick(props, HOST_PROPS)}
      renderContent={renderBar}
      kbComponent={keyboard.name}
      kbInitialProps={isStickersOpen ? props.stickerProps : props.instantPhotoProps}
      kbInputRef={field}
      onHeightChange={props.onToolbarHeightChange}
      onRequestClose={keyboard.close}
      onDismissAccessoryKeyboard={() => {
        // Undoes what choose set, so a new flag set there has to be reset here too.
        setExpanded(false);
        change('choosing', false);
      }}
    />
  );
}

interface SuggestionsHandle {
  suggest(word: string | null): void;
}

interface SuggestionsProps {
  field: RefObject<RichTextInputHandle | null>;
  ref: Ref<SuggestionsHandle>;
}

/** Keeps the typed word in its own state, so that the bar isn't redrawn for every letter. */
function Suggestions({ field, ref }: SuggestionsProps) {
  // The word being searched. It lags behind latest until the idle callback runs, and mention sets
  // it to null to end the search.
  const [word, setWord] = useState<string | null>(null);
  // wait until the phone has drawn the typed letters before searching
  const waiting = useRef<Subscription>(undefined);
  // The word the field reported last, updated at once, so that forget can tell an outdated search
  // from the current one.
  const latest = useRef<string | null>(null);
  // suggest uses just refs and a state setter, which stay the same between renders, so the
  // dependency list can be empty.
  useImperativeHandle(
    ref,
    () => ({
      // A new word replaces the waiting one: if "an" and "ann" arrive before the phone is idle,
      // "an" is dropped and "ann" alone reaches the state.
      suggest(typed) {
        latest.current = typed;
        waiting.current?.remove();
        waiting.current = whenIdle(() => setWord(typed));
      },
    }),
    [],
  );
  // Drops a search that is still waiting at unmount, so it doesn't set state on a component that
  // is gone.
  useEffect(() => () => waiting.current?.remove(), []);

  // A person without an id isn't tagged, and the search just ends. latest keeps its old value, so
  // an onNoTag that comes before the next word is ignored.
  function mention(person: PickedPerson) {
    if (person.id) field.current?.onAddPeopleTag(toRichTag(person));
    setWord(null);
  }
  /** Ignored if the word has changed meanwhile, because the field would apply it to the new word. */
  const forget = () => void (word === latest.current && field.current?.onNoTag());
  // If the search for "an" finds nobody after "ann" was typed, word is still "an" while latest is
  // "ann", so forget doesn't tell the field.
  return <PeopleTagSuggestions filterText={word} onFriendTagPick={mention} onNoTag={forget} />;
}

interface AppearanceProps {
  isAnimated: boolean;
  viewRef?: Ref<View>;
  children: ReactNode;
}

function Appearance({ isAnimated, viewRef, children }: AppearanceProps) {
  // Decided on the first render. If isAnimated turns true later, the value is already 1 and the
  // animation changes nothing visible.
  const [opacity] = useState(() => new Animated.Value(isAnimated ? 0 : 1));
  useEffect(() => {
    if (isAnimated) Animated.timing(opacity, { toValue: 1, duration: FADE_TIME, useNativeDriver: false }).start();
  }, [isAnimated, opacity]);
  return (
    <Animated.View ref={viewRef} style={{ opacity }}>
      {children}
    </Animated.View>
  );
}

/**
 * The row aligns its children at the bottom, and the buttons and the emoji have the height of a
 * one-line field, so they stay beside the last line as the text grows. The lineHeight of text has
 * to equal LINE_HEIGHT, or the heights from fitLines would cut through a line.
 */
const styles = StyleSheet.create({
  bar: { backgroundColor: 'white' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: MARGIN_H, padding: MARGIN_V },
  // also hides it from screen readers and keyboards
  covered: { visibility: 'hidden' },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, height: LEAST_FIELD_HEIGHT },
  field: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: MARGIN_H,
    borderRadius: BORDER_RADIUS_HUGE,
    backgroundColor: INPUT_BACKGROUND,
    paddingHorizontal: 1.5 * MARGIN_H,
  },
  emoji: { height: LEAST_FIELD_HEIGHT, justifyContent: 'center' },
  commit: { minHeight: LEAST_FIELD_HEIGHT, justifyContent: 'center' },
  text: { flex: 1, ...StyleSheet.flatten(BODY1_TEXT_INPUT), lineHeight: LINE_HEIGHT, color: TEXT_BLACK_PRIMARY },
});
