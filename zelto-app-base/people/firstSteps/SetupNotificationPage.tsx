/*
 * Asks for permission to send notifications and then shows a welcome card that closes the set-up.
 * There are three ways to finish: the button in the top bar, the button on the card and the card
 * itself, and all of them end in `finish`. The top bar button doesn't depend on the permission, so
 * the user can also leave while the question is still open.
 */
import { StyleSheet, Text, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { Entypo, MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { PRIMARY, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { appStrings, hints, sentences, tutorials } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { PermissionStep } from './PermissionStep';

/**
 * Shared by the top bar button and its handler, which compares the pressed id with it.
 */
const START_BUTTON_ID = 'SetupNotificationScreen.StartButton';

/** Ends the set-up when touched anywhere. */
function Welcome({ onStart }: { onStart(): void }) {
  // The outer touchable has no role and takes no focus, so that screen readers and the keyboard
  // meet one button, the inner one, instead of two that do the same. With an opacity of 1 the card
  // doesn't fade when it is touched.
  return (
    <Touchable
      accessibilityRole="none"
      focusable={false}
      activeOpacity={1}
      hitSlop={null}
      style={styles.welcome}
      onPress={onStart}
    >
      <Text style={styles.title}>{commonLabels.welcome}</Text>
      <BorderedButton backgroundColor={PRIMARY} style={styles.start} onPress={onStart}>
        <Entypo name="emoji-happy" size={24} color="white" />
        <ButtonText text={appStrings.startZelto} style={styles.startText} />
      </BorderedButton>
    </Touchable>
  );
}

/** Last set-up step for new users. */
export class SetupNotificationPage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: {
        component: { name: 'TextTitle', alignment: 'center', passProps: { text: tutorials.navigationTitle.setupNotification } },
      },
      rightButtons: [{ id: START_BUTTON_ID, text: commonLabels.start }],
    },
  });

  /** Closes all set-up steps at once. */
  private readonly finish = () => dismissModal(this.props.componentId);

  /**
   * Presses with another id are ignored.
   */
  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === START_BUTTON_ID) this.finish();
  }

  /**
   * `finish` is an arrow function held in a field, so it can be passed on as it is and still finds
   * `this.props`.
   */
  override render() {
    return (
      <View style={FULL_FLEX}>
        <PermissionStep
          kind="notification"
          iconSet={MaterialCommunityIcons}
          icon="bell"
          hint={hints.turnOnNotifications}
          deniedIcon="bell-off"
          deniedHint={hints.notificationPermissionBlock}
          action={sentences.turnOnNotifications}
        >
          <Welcome onStart={this.finish} />
        </PermissionStep>
      </View>
    );
  }
}

/**
 * `startText` may shrink, so a long label wraps beside the icon instead of running out of the row.
 * The button has a minimum height rather than a fixed one and grows with it.
 */
const styles = StyleSheet.create({
  welcome: {
    ...CARD_SHADOW_CONTAINER,
    ...FLATTEN_STYLES.fullFlexCenterAll,
    gap: MARGIN_H_LARGE,
    margin: MARGIN_H_MEDIUM,
    padding: MARGIN_H_LARGE,
  },
  title: { ...FLATTEN_STYLES.h5Text, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  start: { flexDirection: 'row', gap: MARGIN_H / 2, minHeight: 48, paddingHorizontal: MARGIN_H_LARGE },
  startText: { flexShrink: 1 },
});
