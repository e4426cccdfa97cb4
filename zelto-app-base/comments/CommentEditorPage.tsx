/*
 * Shows a modal editor for one comment. It starts with the text of a failed change if the form
 * still holds one, and otherwise with the stored comment. What the user types is kept in the
 * component for the buttons and in the form, which outlives the screen. The done button hands the
 * text to updateComment and closes the screen at once, while the close button clears the form and
 * so drops the change.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BUTTON_ROW, ROW_BUTTON } from 'common-components/buttons/buttonRow';
import { PrimaryButton } from 'common-components/buttons/PrimaryButton';
import { RichTextInput, type RichTextInputHandle } from 'common-components/richText/RichTextInput';
import { BLACK_60, BORDER, OVER_LIMIT_COLOR, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H, MARGIN_V, NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { BODY1_TEXT, FILL_FULL, FULL_FLEX, SHADOW_10, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { dismissKeyboard } from 'platform/keyboard';
import { nextFrame } from 'platform/layout';
import type { Options } from 'platform/navigation';
import { TapArea } from 'platform/touch';
import { getCommentEditFormId, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue, clearForm } from 'zelto-app-base/forms/state';
import { COMMENT_MAX_LENGTH } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectCommentInfos } from './selectors';
import { isLink, updateComment } from './sending';

interface CommentEditorProps {
  id: string;
}

/** The text to edit. A link shown below the comment is put back at the end of its text. */
function findText({ message, attachments }: CommentInfo): string {
  const url = attachments?.find(isLink)?.url;
  if (!url) return message ?? '';
  // Removing the url first keeps it from showing twice: with a link U, the message "U nice"
  // becomes " nice U".
  return message ? `${message.replace(url, '')} ${url}` : url;
}

interface EditorProps extends CommentEditorProps {
  onClose(): void;
}

function Editor({ id, onClose }: EditorProps) {
  const dispatch = useDispatch<Dispatch>();
  const comment = useSelector((state: RootState) => selectCommentInfos(state)?.get(id));
  const contacts = useSelector(selectContacts);
  const phoneBook = useSelector(selectPhoneBook);
  const field = useRef<RichTextInputHandle>(null);
  // Undefined until the field reports its text. The limit is checked against the length reported
  // by the field, not against text.length.
  const [written, setWritten] = useState<{ text: string; length: number }>();
  const formId = getCommentEditFormId(id);
  const { getState } = useStore<RootState>();
  /** The text of an earlier change that failed. */
  const [unsent] = useState(() => getForm(formId, getState).message as string | undefined);
  // The form also receives what the user types, so unsent is read just once, on opening; otherwise
  // typing would flow back into the initial value. An empty unsent text still wins over the
  // comment, because only null and undefined are passed over.
  const value = unsent ?? (comment && findText(comment));
  const text = written?.text ?? value;
  useEffect(() => nextFrame(() => field.current?.focus()), []);

  function change(changed: string, length: number) {
    // Done for the initial report as well, since that is how the length becomes known: a text that
    // is too long from the start disables the done button before anything is typed.
    setWritten({ text: changed, length });
    // the field also reports its initial text
    if (changed !== text) dispatch(changeValue(formId, 'message', changed));
  }
  function finish() {
    // The result isn't awaited and the form isn't cleared here, so a change that fails can be
    // offered again when the editor is next opened.
    void dispatch(updateComment(id, { message: text }));
    onClose();
  }
  function discard() {
    // This drops the text of an earlier failed change too, and the next opening starts from the
    // comment.
    dispatch(clearForm(formId));
    onClose();
  }

  return (
    <View style={[FULL_FLEX, styles.backdrop]}>
      <TapArea style={FILL_FULL} onTap={dismissKeyboard} />
      <View role="dialog" aria-label={commonLabels.edit} style={[styles.card, SHADOW_10]}>
        <View style={styles.box}>
          <RichTextInput
            {...TEXT_INPUT_DEFAULT_PROPS}
            ref={field}
            accessibilityLabel={commonLabels.comment}
            value={value}
            contacts={contacts}
            phoneBook={phoneBook}
            maxLength={COMMENT_MAX_LENGTH}
            overLimitColor={OVER_LIMIT_COLOR}
            style={[BODY1_TEXT, { color: TEXT_BLACK_PRIMARY, maxHeight: DeviceInfo.screenHeight / 3 }]}
            onChangeText={change}
          />
        </View>
        <View style={[BUTTON_ROW, styles.buttons]}>
          <BorderedButton text={commonLabels.close} style={BUTTON_STYLE} onPress={discard} />
          <PrimaryButton
            text={commonLabels.done}
            style={BUTTON_STYLE}
            disabled={isBlank(text) || (written?.length ?? 0) > COMMENT_MAX_LENGTH}
            onPress={finish}
          />
        </View>
      </View>
    </View>
  );
}

/** Lets the user edit one of their comments. */
export class CommentEditorPage extends BaseScreen<CommentEditorProps> {
  /**
   * The transparent layout lets the screen behind show through the half-dark backdrop.
   */
  static options = (): Options => ({ layout: { backgroundColor: 'transparent', orientation: ['portrait'] } });

  /**
   * Must agree with render, which closes the page with dismissModal.
   */
  override isModal(): boolean {
    return true;
  }

  override render() {
    const { id, componentId } = this.props;
    return <Editor id={id} onClose={() => dismissModal(componentId)} />;
  }
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: BLACK_60 },
  card: {
    marginTop: NAVIGATION_BAR_HEIGHT + 2 * MARGIN_V,
    marginHorizontal: 2 * MARGIN_H,
    padding: 2 * MARGIN_H,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: 'white',
  },
  box: { padding: MARGIN_H, borderWidth: 1, borderColor: BORDER, borderRadius: BORDER_RADIUS_LARGE },
  buttons: { gap: 2 * MARGIN_H, marginTop: 2 * MARGIN_V },
  button: { minHeight: 44 },
});

/**
 * Created once, so the buttons get the same array on each render. It can stand below Editor
 * because that runs only after the module has been evaluated.
 */
const BUTTON_STYLE = [ROW_BUTTON, styles.button];
