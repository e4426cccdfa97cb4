/*
 * Draws a round button that follows the store: the posting permission sets its colour and what a
 * press does, and content left in the editor adds the dot. A press plays a sound, then leads
 * either to an alert or to the editor, whose module is imported on demand. While a keyboard is
 * open, nothing is drawn.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { PRIMARY, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { FLOATING_BUTTON_SIZE, NAV_BAR_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, SHADOW_10 } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { usePressGuard } from 'common-components/touch/usePressGuard';
import { useAnyKeyboard } from 'platform/keyboard';
import { alertNotAllowPost } from 'zelto-app-base/alerts/alerts';
import { TIME_SEC, USER_PERMISSION_POST } from 'zelto-app-base/model/domain';
import { hasContent } from 'zelto-app-base/postEditor/state';
import { selectGlobalPermissions } from 'zelto-app-base/session/selectors';
import { feature } from 'zelto-app-base/shell/features';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { changeTutorialState, TUT_POST_BUTTON_GUIDE } from 'zelto-app-base/tutorials/state';

const openFeedEditorScreen = feature(() => import('zelto-app-base/postEditor/openers'))('openFeedEditorScreen');

/** Floating button that opens the post editor. A dot marks an unfinished post. */
export function PostButton({ style }: { style?: StyleProp<ViewStyle> }) {
  const dispatch = useDispatch<Dispatch>();
  const hasDraft = useSelector((state: RootState) => hasContent(state.feedEditorState));
  // Boolean() turns a missing entry into false, and the component redraws for this selector only
  // when the answer flips, not at other changes of the permissions.
  const isAllowed = useSelector((state: RootState) => Boolean(selectGlobalPermissions(state)[USER_PERMISSION_POST]));
  const accept = usePressGuard(2 * TIME_SEC);
  // Stands after the other hooks because React needs the same hooks in the same order at each
  // render, with or without a keyboard.
  if (useAnyKeyboard()) return null;

  // The button stays pressable without the permission, so that a press can explain the refusal.
  // The guard is asked only when posting is allowed; a press it turns down plays the sound and
  // opens nothing.
  function press() {
    SoundPlayer.playButtonClick();
    if (!isAllowed) {
      alertNotAllowPost();
    } else if (accept()) {
      // Not awaited, so the tutorial is marked as done while the editor may still be loading.
      void dispatch(openFeedEditorScreen());
      dispatch(changeTutorialState(TUT_POST_BUTTON_GUIDE, true));
    }
  }

  return (
    <LoginGuard style={style}>
      <Touchable accessibilityLabel={commonLabels.newPost} hitSlop={null} style={[styles.button, SHADOW_10]} onPress={press}>
        <AppIcon name="create-outline" size={NAV_BAR_BUTTON_SIZE} color={isAllowed ? PRIMARY : TEXT_BLACK_HINT_DISABLE} />
        {hasDraft ? (
          <View style={styles.badge}>
            <BadgeDot />
          </View>
        ) : null}
      </Touchable>
    </LoginGuard>
  );
}

const styles = StyleSheet.create({
  button: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: FLOATING_BUTTON_SIZE,
    height: FLOATING_BUTTON_SIZE,
    borderRadius: FLOATING_BUTTON_SIZE / 2,
    backgroundColor: 'white',
  },
  badge: { position: 'absolute', top: 2, right: 2 },
});
