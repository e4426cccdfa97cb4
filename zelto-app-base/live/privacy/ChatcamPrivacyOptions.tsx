/*
 * Shows who may watch the user's stream as a list of checkboxes, with a link under the passcode
 * and whitelist options while they are chosen. What is ticked comes from the store, so a press
 * sends an operation and the box follows the stored settings rather than local state. The only
 * local state is whether the list is in its short form.
 */
import { useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CheckBox } from 'common-components/forms/CheckBox';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { animateNextLayout } from 'platform/layout';
import { getText } from 'zelto-app-base/chat/pickers/asking';
import { selectChatCamPrivacy } from 'zelto-app-base/live/selectors';
import { numberToDecimal } from 'zelto-app-base/model/numbers';
import {
  CHAT_CAM_PRIVACY_CONNECTS,
  CHAT_CAM_PRIVACY_FRIENDS,
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_PRIVACY_REQUEST,
  CHAT_CAM_PRIVACY_WHITELIST,
  type ChatCamPrivacyScope,
} from 'zelto-app-base/model/streams';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { changePrivacyPasscode, changePrivacyScope } from './operations';
import { reportFailure } from './reporting';

/**
 * The order is that of the screen, and the first `FIRST_COUNT` rows make up the short form, so
 * moving a row can change what is shown at first. The second item is the key of the label in
 * `appStrings.chatCamPrivacy`.
 */
const SCOPES = [
  [CHAT_CAM_PRIVACY_PUBLIC, 'everyone'],
  [CHAT_CAM_PRIVACY_REQUEST, 'askToView'],
  [CHAT_CAM_PRIVACY_FRIENDS, 'friends'],
  [CHAT_CAM_PRIVACY_CONNECTS, 'connect'],
  [CHAT_CAM_PRIVACY_PASSCODE, 'passcode'],
  [CHAT_CAM_PRIVACY_WHITELIST, 'whitelist'],
] as const;

/** Number of options in the short form. */
const FIRST_COUNT = 3;

interface ChatcamPrivacyOptionsProps {
  /** Whether to show only the most common options at first. */
  initSimple?: boolean;
  tintColor?: string;
  style?: StyleProp<ViewStyle>;
  /**
   * Called only after the change has succeeded, with the new state of the option.
   */
  onChangePrivacyOption?(scope: ChatCamPrivacyScope, isEnabled: boolean): void;
  /**
   * Called for the whitelist link only. The passcode link opens its own prompt.
   */
  onPrivacyDescriptionPress?(scope: ChatCamPrivacyScope): void;
}

function TextLink({ text, color, onPress }: { text: string; color: string; onPress(): void }) {
  return (
    <Touchable style={styles.link} hitSlop={null} onPress={onPress}>
      <Text style={[styles.linkText, { color }]}>{text}</Text>
    </Touchable>
  );
}

/** Settings for who may watch the user's stream. */
export function ChatcamPrivacyOptions({
  initSimple = true,
  tintColor = 'black',
  style,
  onChangePrivacyOption,
  onPrivacyDescriptionPress,
}: ChatcamPrivacyOptionsProps) {
  const dispatch = useDispatch<Dispatch>();
  const privacy = useSelector(selectChatCamPrivacy);
  const [isShort, setShort] = useState(initSimple);
  // Until the settings are in the store, no option counts as chosen.
  const isChosen = (scope: ChatCamPrivacyScope) => privacy?.scopes.has(scope) ?? false;
  // A chosen option must not be hidden. With only friends chosen (index 2) the list stays short;
  // with connects (index 3) it opens, even if the settings arrive after the first render. Setting
  // state while rendering is fine here because the condition requires `isShort`, so it can't
  // repeat.
  if (isShort && SCOPES.slice(FIRST_COUNT).some(([scope]) => isChosen(scope))) setShort(false);

  async function askForPasscode() {
    const request = {
      title: appStrings.setupPasscode,
      leftButtonLabel: commonLabels.close,
      rightButtonLabel: commonLabels.update,
      keyboardType: 'number-pad',
      autoFocus: true,
      initText: privacy?.passcode ?? undefined,
    } as const;
    // A rejected prompt becomes `undefined` and leaves the passcode as it was. An empty text isn't
    // `undefined` and is passed on like any other.
    const passcode = await getText(request).catch(() => undefined);
    if (passcode !== undefined) await dispatch(reportFailure(changePrivacyPasscode(passcode)));
  }

  async function toggle(scope: ChatCamPrivacyScope) {
    const isEnabled = !isChosen(scope);
    // After a failure neither the callback nor the passcode prompt may follow, since the option
    // hasn't changed.
    if (!(await dispatch(reportFailure(changePrivacyScope(scope, isEnabled))))) return;
    onChangePrivacyOption?.(scope, isEnabled);
    // The option is already on when the prompt opens, so dismissing the prompt leaves it on with
    // the passcode unchanged.
    if (scope === CHAT_CAM_PRIVACY_PASSCODE && isEnabled) await askForPasscode();
  }

  // Gives the link below an option, or `null` for an option that isn't chosen or has nothing to
  // set up.
  function describe(scope: ChatCamPrivacyScope) {
    const { changePasscode, hasBody, noBody } = appStrings.chatCamPrivacy;
    if (!isChosen(scope)) return null;
    if (scope === CHAT_CAM_PRIVACY_PASSCODE) {
      return <TextLink text={changePasscode} color={tintColor} onPress={() => void askForPasscode()} />;
    }
    if (scope !== CHAT_CAM_PRIVACY_WHITELIST) return null;
    const count = privacy?.whiteList.size ?? 0;
    // With 3 people the text is `hasBody` filled in with 3; with none it is `noBody`.
    const text = count > 0 ? appStrings.formatString(hasBody, numberToDecimal(count)) : noBody;
    return <TextLink text={text} color={tintColor} onPress={() => onPrivacyDescriptionPress?.(scope)} />;
  }

  function showAll() {
    // Has to come before the state change, as it applies to the next layout. Nothing here goes
    // back to the short form.
    animateNextLayout();
    setShort(false);
  }

  return (
    <View style={style}>
      {(isShort ? SCOPES.slice(0, FIRST_COUNT) : SCOPES).map(([scope, name]) => (
        <View key={scope}>
          <CheckBox
            current={isChosen(scope)}
            iconShape="square"
            colorIcon_checked={tintColor}
            colorIcon_unchecked={tintColor}
            hitSlop={null}
            style={styles.scope}
            onPress={() => void toggle(scope)}
          >
            <Text style={[styles.label, { color: tintColor }]}>{appStrings.chatCamPrivacy[name]}</Text>
          </CheckBox>
          {describe(scope)}
        </View>
      ))}
      {isShort ? <TextLink text={commonLabels.viewMore} color={tintColor} onPress={showAll} /> : null}
    </View>
  );
}

/**
 * Declared after the components that use it, which works because they read it only when they
 * render.
 */
const styles = StyleSheet.create({
  scope: { minHeight: 44 },
  label: FLATTEN_STYLES.body1Text,
  link: { alignSelf: 'flex-end', justifyContent: 'center', minHeight: 44 },
  linkText: { ...FLATTEN_STYLES.body2Text, textDecorationLine: 'underline' },
});
