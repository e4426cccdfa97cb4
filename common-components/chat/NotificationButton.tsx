/*
 * Draws a bell for the mute state of a conversation, taken either from the caller or from the
 * store. NotificationButton keeps no state: it turns the number into an icon, a colour and a
 * label, and can be pressed only when it receives a handler. ConversationMuteButton looks the
 * number up by conversation id and passes the offered mute operation as that handler. Where the
 * operation is not offered, the same bell therefore appears as a plain image.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { useOfferedOperation } from 'common-components/registries';
import { BADGE_COLOR, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { NAV_BAR_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { muteSettingStrings } from 'zelto-app-base/strings/chat';

interface NotificationButtonProps {
  /** Id of the conversation. */
  id: string;
  /** 0: not muted; -1: muted until the user unmutes it. */
  muteInMs?: number;
  mutedColor?: string;
  normalColor?: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
  /** Without it the bell is only an icon. */
  onChangeConversationMute?(id: string): void;
}

/** Bell that shows whether a conversation is muted. */
export function NotificationButton({
  id,
  muteInMs = 0,
  mutedColor = BADGE_COLOR,
  normalColor = TEXT_BLACK_SECONDARY,
  size = NAV_BAR_BUTTON_SIZE,
  style,
  onChangeConversationMute,
}: NotificationButtonProps) {
  // Every value except 0 counts as muted, so -1 and a positive number look the same. While the
  // conversation is not in the store the value is undefined, and the default of 0 shows it as not
  // muted.
  const isMuted = muteInMs !== 0;
  const bell = <AppIcon name={isMuted ? 'silent' : 'notification'} size={size} color={isMuted ? mutedColor : normalColor} />;
  if (!onChangeConversationMute) {
    // As an image the bell is labelled with the state, and only when muted. The button below is
    // labelled with what a press will do instead, which is the opposite of the current state.
    return (
      <View role="img" aria-label={isMuted ? muteSettingStrings.muted : undefined} style={style}>
        {bell}
      </View>
    );
  }
  return (
    <Touchable
      data={id}
      hitSlop={null}
      accessibilityLabel={isMuted ? muteSettingStrings.unmute : muteSettingStrings.mute}
      style={[styles.button, style]}
      onPress={onChangeConversationMute}
    >
      {bell}
    </Touchable>
  );
}

/** Button that mutes or unmutes a conversation. */
export function ConversationMuteButton(props: Omit<NotificationButtonProps, 'muteInMs' | 'onChangeConversationMute'>) {
  const muteInMs = useSelector((state: RootState) => selectConversations(state)?.get(props.id)?.settings.muteInMs);
  const muteConversation = useOfferedOperation('muteConversation');
  // The && keeps the handler undefined when there is no operation, which is what selects the
  // image. Wrapping it unconditionally would give a button that fails when pressed.
  return (
    <NotificationButton
      {...props}
      muteInMs={muteInMs}
      onChangeConversationMute={muteConversation && ((id) => void muteConversation(id))}
    />
  );
}

/**
 * Keeps the pressable box at least 44 by 44 even when the caller asks for a smaller icon.
 */
const styles = StyleSheet.create({ button: { ...FLATTEN_STYLES.centerAllContainer, minWidth: 44, minHeight: 44 } });
