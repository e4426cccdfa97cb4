/*
 * Shows a top bar button that switches the list of the current tab in and out of selection mode.
 * The tab index in the store decides which list is meant, and with it which of two actions a tap
 * dispatches. On other tabs, or without a login, nothing is rendered.
 */
import { useDispatch, useSelector } from 'react-redux';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { PADDING_H } from 'common-components/theme/dimensions';
import { TOP_BAR_BUTTON_CONTAINER } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import 'zelto-app-base/chat/slices';
import { isLogin } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { tabAt } from './model/tabs';
import { isChoosing, selectConversationScreenIndex, selectListedConversations } from './selectors';
import { changeConversationListEditing, changeIncognitoListEditing } from './state';

/** Which list of the current tab can be edited, if any. */
function selectEditableList(state: RootState) {
  if (!isLogin(state)) return undefined;
  const { key } = tabAt(selectConversationScreenIndex(state));
  // The tab 'conversations' stands for the list type 'accepted', and 'requested-messages' for
  // 'ignored'. For other tabs the result is undefined, which hides the button.
  if (key === 'conversations') return 'accepted';
  return key === 'requested-messages' ? 'ignored' : undefined;
}

/** Starts and ends the selection of several conversations. */
export function ConversationListEditButton({ tintColor }: { tintColor?: string }) {
  const dispatch = useDispatch<Dispatch>();
  const list = useSelector(selectEditableList);
  const isEditing = useSelector(isChoosing);
  // Selects a boolean instead of the list, so that the button needn't render again when a filled
  // list merely changes.
  const isEmpty = useSelector((state: RootState) => !list || selectListedConversations(state, list).length === 0);
  // while editing, keep the button even if the list is empty, so that the user can stop
  if (!list || (isEmpty && !isEditing)) return null;
  // Each list has its own editing action, so the choice must follow the tab in front.
  const changeEditing = list === 'accepted' ? changeConversationListEditing : changeIncognitoListEditing;
  return (
    <Touchable
      soundEnabled
      hitSlop={null}
      style={[TOP_BAR_BUTTON_CONTAINER, TOUCH_AREA]}
      onPress={() => dispatch(changeEditing(!isEditing))}
    >
      <ButtonText text={isEditing ? commonLabels.done : commonLabels.edit} upperCase={false} color={tintColor} style={CAPTION} />
    </Touchable>
  );
}

/**
 * The button has no hitSlop, so its own size has to provide the touch area.
 */
const TOUCH_AREA = { minWidth: 44, minHeight: 44, paddingHorizontal: PADDING_H };
const CAPTION = { fontSize: 17 };
