/*
 * Renders the bar of bulk actions for a conversation list. The selection in the store decides
 * which buttons appear: a delete button while something is selected, otherwise buttons that act on
 * the whole list. The list type decides which operations they dispatch, and only requests can be
 * accepted all at once.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { ACCENT, BORDER, PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import * as conversations from 'zelto-app-base/chat/conversations/operations';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { ListType } from './model/listing';
import { confirmDeletionOfRequests } from './requestAlerts';
import { selectConversationSelections } from './selectors';
import { changeConversationListEditing, changeIncognitoListEditing } from './state';

interface ActionProps {
  text: string;
  color?: string;
  onPress(): void;
}

function Action({ text, color = ACCENT, onPress }: ActionProps) {
  return (
    <BorderedButton
      text={text}
      textColor="white"
      backgroundColor={color}
      borderColor={color}
      style={styles.button}
      onPress={onPress}
    />
  );
}

/** Actions for the selected conversations, or for all of them while none is selected. */
export function SelectionBar({ type }: { type: ListType }) {
  const dispatch = useDispatch<Dispatch>();
  const selections = useSelector(selectConversationSelections);
  const isAccepted = type === 'accepted';

  // Copies the selected ids into an array before editing ends, so the deletion doesn't depend on
  // what happens to the selection afterwards. It isn't awaited: the list leaves editing mode at
  // once.
  function deleteSelected() {
    void dispatch(conversations.deleteConversations([...(selections ?? [])]));
    // Each list type has its own editing flag, so only the list that this bar belongs to is
    // changed.
    dispatch(isAccepted ? changeConversationListEditing(false) : changeIncognitoListEditing(false));
  }
  // Requests are deleted through the alert shared with the warning pane, so nothing happens until
  // the user confirms. For accepted conversations the operation is dispatched directly. Neither
  // path ends editing here.
  const deleteAll = () =>
    isAccepted ? dispatch(conversations.deleteAllAcceptedConversations()) : dispatch(confirmDeletionOfRequests());
  return (
    <View style={styles.bar}>
      {selections?.size ? (
        <Action text={commonLabels.delete} onPress={deleteSelected} />
      ) : (
        <>
          <Action text={commonLabels.deleteAll} onPress={deleteAll} />
          {isAccepted ? null : (
            <Action
              text={commonLabels.acceptAll}
              color={PRIMARY}
              onPress={() => void dispatch(conversations.acceptAllConversations())}
            />
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: MARGIN_H,
    minHeight: 48,
    paddingHorizontal: MARGIN_H,
    paddingVertical: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
  },
  button: { minWidth: 120 },
});
