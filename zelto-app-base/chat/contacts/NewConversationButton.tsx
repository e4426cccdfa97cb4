/*
 * Wraps a contact picker in a login guard and turns the chosen people into a conversation. The
 * picker stays open after the choice, with `begin` in charge of it: loading is shown while the
 * conversation is requested, then the picker is either dismissed or made usable again. The chat
 * opens last, since it needs the ids that the request returns.
 */
import { type ReactNode, useRef } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { ContactPicker, type ContactPickerHandle } from 'common-components/chat/pickers/ContactPicker';
import { ContactFilters } from 'common-components/chat/pickers/contacts';
import { AppIcon } from 'common-components/icons/AppIcon';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { useOperation } from 'common-components/registries';
import { PRIMARY } from 'common-components/theme/colors';
import { FLOATING_BUTTON_SIZE, MARGIN_H, NAV_BAR_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import type { Contact } from 'zelto-app-base/people/state';
import { commonLabels } from 'zelto-app-base/strings/common';

interface NewConversationButtonProps {
  /** Id of the screen that shows the button. */
  componentId?: string;
  /**
   * Colours the icon of the round button, so it has no effect when `children` are given.
   */
  tintColor?: string;
  /**
   * Applied to the guard around the button, not to the white circle.
   */
  style?: StyleProp<ViewStyle>;
  /** Replaces the round button. */
  children?: ReactNode;
}

/** Lets the user choose people and opens a chat with them. */
export function NewConversationButton({ componentId, tintColor = PRIMARY, style, children }: NewConversationButtonProps) {
  const picker = useRef<ContactPickerHandle>(null);
  const inviteConversation = useOperation('inviteConversation');
  const openChat = useOperation('openChat');

  // Since `dismissOnSubmit` is false, each path that turns loading on must also dismiss the picker
  // or turn loading off.
  async function begin(contacts: Contact[]) {
    // Comes before `setLoading`, so that an empty choice leaves the picker as it is.
    if (!contacts.length) return;
    picker.current?.setLoading(true);
    const userIds = contacts.map(({ id }) => id);
    const conversation = await inviteConversation(null, userIds);
    if (conversation) {
      picker.current?.dismiss();
      openChat({ componentId, conversationId: conversation.id, topicId: conversation.topicId });
    } else {
      // the user can try again with the same people
      picker.current?.setLoading(false);
    }
  }

  return (
    <LoginGuard style={style}>
      <ContactPicker
        ref={picker}
        filters={ContactFilters.CHATTABLE}
        dismissOnSubmit={false}
        doneButtonTitle={commonLabels.chat}
        onSelectContacts={(contacts) => void begin(contacts)}
      >
        {children ?? (
          <View role="img" aria-label={commonLabels.chat} style={styles.face}>
            <AppIcon name="new-chat" size={NAV_BAR_BUTTON_SIZE} color={tintColor} />
          </View>
        )}
      </ContactPicker>
    </LoginGuard>
  );
}

/**
 * Half the size as radius makes the square a circle: a size of 56 would need a radius of 28.
 */
const styles = StyleSheet.create({
  face: {
    ...FLATTEN_STYLES.centerAllContainer,
    ...FLATTEN_STYLES.shadow10,
    width: FLOATING_BUTTON_SIZE,
    height: FLOATING_BUTTON_SIZE,
    marginRight: MARGIN_H,
    borderRadius: FLOATING_BUTTON_SIZE / 2,
    backgroundColor: 'white',
  },
});
