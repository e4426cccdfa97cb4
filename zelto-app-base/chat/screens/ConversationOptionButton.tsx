import { memo } from 'react';
import { StyleSheet, type Insets, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { ChatCamButton, type StreamSource } from 'common-components/live/ChatCamButton';
import { MARGIN_H, PADDING_H } from 'common-components/theme/dimensions';
import { Navigation } from 'platform/navigation';
import { deleteConversations } from 'zelto-app-base/chat/conversations/operations';
import { selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import { reportAccount } from 'zelto-app-base/moderation/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

interface ConversationOptionButtonProps {
  conversationId: string;
  /** The chat screen, which closes after the stranger was reported. */
  screenComponentId: string;
  /** Where streams started with this button come from. */
  source?: StreamSource;
  tintColor: string;
  style?: StyleProp<ViewStyle>;
  hitSlop?: Insets | null;
}

/** The partner in a private conversation, if the user doesn't know them. */
function findStranger(state: RootState, conversationId: string): string | undefined {
  const partner = selectContacts(state)?.get(selectPartnerId(state, conversationId) ?? '');
  return partner && !partner.relationship && partner.following === false ? partner.id : undefined;
}

/** Starts a live camera for the conversation. In a chat with a stranger it offers to report them instead. */
export const ConversationOptionButton = memo(function ConversationOptionButton(props: ConversationOptionButtonProps) {
  const { conversationId, screenComponentId, source, tintColor, style, hitSlop } = props;
  const dispatch = useDispatch<Dispatch>();
  const strangerId = useSelector((state: RootState) => findStranger(state, conversationId));
  if (!strangerId) return <ChatCamButton {...{ source, tintColor, style, hitSlop }} />;

  function leave() {
    void dispatch(deleteConversations([conversationId]));
    void Navigation.pop(screenComponentId).catch(() => undefined);
  }
  return (
    <BorderedButton
      text={commonLabels.report}
      textColor={tintColor}
      borderColor={tintColor}
      style={[style, styles.button]}
      hitSlop={hitSlop ?? undefined}
      onPress={() => dispatch(reportAccount({ contactId: strangerId, postAction: leave }))}
    />
  );
});

const styles = StyleSheet.create({
  button: { marginRight: MARGIN_H, paddingHorizontal: 1.5 * PADDING_H },
});
