/*
 * Draws the button at the end of a message field as one of three things: nothing, a one-press
 * reaction, or a send button. Typed text takes precedence over a quick reaction, and an empty
 * field shows a button if quick reactions are enabled. Both kinds of button carry the `action`
 * prop as their data, so the parent handles them through one `onPress`.
 */
import { StyleSheet, View } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { ReactionButton } from 'common-components/reactions/ReactionButton';
import { getReactionText } from 'common-components/reactions/reactions';
import { KEYBOARD_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { REACTION_LIKE, REACTION_LOVE, type ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { CHAT_QUICK_LIKE_ACTION, CHAT_QUICK_LOVE_ACTION, type ChatQuickAction } from 'zelto-app-base/model/messages';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Reactions that can be sent with one press while the field is empty. */
const QUICK_REACTIONS: Partial<Record<string, ReactionType>> = {
  [CHAT_QUICK_LIKE_ACTION]: REACTION_LIKE,
  [CHAT_QUICK_LOVE_ACTION]: REACTION_LOVE,
};

interface ChatSendButtonProps {
  hasText: boolean;
  action: ChatQuickAction;
  tintColor: string;
  /** Whether to show the button while the field is empty. */
  quickReactionEnable: boolean;
  /** Whether to show only the coloured icon, without a background. */
  outline: boolean;
  /**
   * Gets the `action` prop unchanged, so with text in the field it can still be the like or love
   * action.
   */
  onPress(action: ChatQuickAction): void;
}

export function ChatSendButton({ hasText, action, tintColor, quickReactionEnable, outline, onPress }: ChatSendButtonProps) {
  if (!hasText && !quickReactionEnable) return null;
  // An action without an entry in the table gives no reaction. With an empty field the code then
  // goes on to a disabled button with the outlined icon.
  const reaction = hasText ? undefined : lookUp(QUICK_REACTIONS, action);
  if (reaction) {
    return (
      <Touchable data={action} accessibilityLabel={getReactionText(reaction)} onPress={onPress}>
        <ReactionButton reaction={reaction} size={KEYBOARD_BUTTON_SIZE} />
      </Touchable>
    );
  }
  // Needs text as well: with `outline` set and an empty field, the disc keeps its tint and the
  // icon stays white.
  const isClear = hasText && outline;
  return (
    <Touchable data={action} accessibilityLabel={commonLabels.send} disabled={!hasText} onPress={onPress}>
      <View style={[styles.disc, { backgroundColor: isClear ? undefined : tintColor }]}>
        <AppIcon
          name={hasText ? 'send' : 'send-outline'}
          size={0.6 * KEYBOARD_BUTTON_SIZE}
          color={isClear ? tintColor : 'white'}
        />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  disc: {
    ...StyleSheet.flatten(CENTER_ALL_CONTAINER),
    width: KEYBOARD_BUTTON_SIZE,
    height: KEYBOARD_BUTTON_SIZE,
    borderRadius: KEYBOARD_BUTTON_SIZE / 2,
  },
});
