/*
 * Lets the user choose who may watch their camera, in a dialog that lists the allowed people below
 * the privacy options. Turning on the whitelist option or pressing its description opens the
 * contact picker, and the chosen ids go to the whitelist through a dispatched operation. The list
 * itself is read from the store, so additions and removals show up once the store changes. Both
 * operations are wrapped in reportFailure before they are dispatched.
 */
import { useCallback } from 'react';
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { pickContacts } from 'zelto-app-base/chat/pickers/asking';
import { ChatcamPrivacyOptions } from 'zelto-app-base/live/privacy/ChatcamPrivacyOptions';
import { ChatcamWhitelistList } from 'zelto-app-base/live/privacy/ChatcamWhitelistList';
import { addToChatcamWhitelist, removeFromChatcamWhitelist } from 'zelto-app-base/live/privacy/operations';
import { reportFailure } from 'zelto-app-base/live/privacy/reporting';
import { selectChatCamPrivacy } from 'zelto-app-base/live/selectors';
import { CHAT_CAM_PRIVACY_WHITELIST, type ChatCamPrivacyScope } from 'zelto-app-base/model/streams';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings } from 'zelto-app-base/strings/app';
import { SHEET } from './sheetStyle';

function Settings() {
  const dispatch = useDispatch<Dispatch>();
  const privacy = useSelector(selectChatCamPrivacy);

  async function chooseViewers() {
    const picked = await pickContacts();
    // Without a result from the picker the whitelist stays as it is.
    if (!picked) return;
    // Keeps contacts only: a contact 'a' and a selection of another type give ['a'], because
    // flatMap drops the empty array.
    const ids = picked.selections.flatMap(({ type, data }) => (type === 'contact' ? data.id : []));
    await dispatch(reportFailure(addToChatcamWhitelist(ids, true)));
  }
  // Keeps the same function between renders, so the list doesn't get a new prop each time.
  const removeViewer = useCallback((id: string) => void dispatch(reportFailure(removeFromChatcamWhitelist([id]))), [dispatch]);
  function follow(scope: ChatCamPrivacyScope, isEnabled: boolean) {
    // Turning the whitelist off, or changing another scope, asks for no contacts.
    if (scope === CHAT_CAM_PRIVACY_WHITELIST && isEnabled) void chooseViewers();
  }

  return (
    <ChatcamWhitelistList
      ListHeaderComponent={
        <ChatcamPrivacyOptions
          initSimple={false}
          style={styles.options}
          onChangePrivacyOption={follow}
          onPrivacyDescriptionPress={() => void chooseViewers()}
        />
      }
      whiteList={privacy?.scopes.has(CHAT_CAM_PRIVACY_WHITELIST) ? privacy.whiteList : undefined}
      onRemoveContact={removeViewer}
    />
  );
}

/** Settings for who may watch the user's chatcam or livecam. */
export class ChatCamPrivacySettingModal extends BaseScreen {
  /**
   * An arrow function keeps this bound when the dialog calls it as a plain callback.
   */
  private readonly close = () => dismissModal(this.props.componentId);

  override render() {
    return (
      <DialogContainer appearance="default" contentContainerStyle={SHEET} title={appStrings.whoCanSee} onDismiss={this.close}>
        <Settings />
      </DialogContainer>
    );
  }
}

const styles = StyleSheet.create({
  options: { paddingHorizontal: MARGIN_H_MEDIUM, paddingVertical: MARGIN_V },
});
