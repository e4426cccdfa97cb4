/*
 * Shows the rules for rooms and closes once the user has confirmed them three times. `RoomRules`
 * counts the presses that its guard lets through and calls `onAccept` at the third.
 * `RoomWarningModal` then stores the mark in the tutorial state and dismisses itself. The count
 * lives only in the component, so it starts again at 0 if the page is closed early.
 */
import { useState } from 'react';
import { SafeAreaView, StyleSheet, Text, View } from 'react-native';
import { PrimaryButton } from 'common-components/buttons/PrimaryButton';
import { HOT_COLOR, PRIMARY_DARK, TEXT_WHITE_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { BALANCED, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { usePressGuard } from 'common-components/touch/usePressGuard';
import { Image } from 'platform/images';
import { ScrollView } from 'platform/lists';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import noNude from 'zelto-app-base/res/room/no_nude.svg';
import noPolitic from 'zelto-app-base/res/room/no_politic.svg';
import noProstitution from 'zelto-app-base/res/room/no_prostitution.svg';
import noScams from 'zelto-app-base/res/room/no_scams.svg';
import { store } from 'zelto-app-base/store/store';
import { tutorials } from 'zelto-app-base/strings/app';
import { commonHints } from 'zelto-app-base/strings/common';
import { changeTutorialState, TUT_ROOM_WARNING } from 'zelto-app-base/tutorials/state';

/**
 * Computed once when the module loads: a screen 400 wide gives signs of 100. A later change of the
 * width has no effect.
 */
const SIGN_SIZE = DeviceInfo.screenWidth / 4;

/**
 * The disc is taken out of the layout and drawn first, so the picture lies on top of it in the
 * same square.
 */
function Rule({ picture, text }: { picture: string; text: string }) {
  return (
    <View style={styles.rule}>
      <View style={styles.sign}>
        <View style={styles.disc} />
        <Image source={{ uri: picture }} style={styles.picture} />
      </View>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

/** How often the user has to accept the rules, each time after at least a second. */
const CONFIRMATIONS = 3;

function RoomRules({ onAccept }: { onAccept(): void }) {
  // Goes from 0 to 2. The third confirmation calls `onAccept` instead of being stored, so the hint
  // shows 2, then 1, and never 0.
  const [confirmations, setConfirmations] = useState(0);
  // Lets a press through if at least a second has passed since the last one that counted, so quick
  // taps can't skip the reading.
  const isPress = usePressGuard(TIME_SEC);
  function confirm() {
    // The guard learns of a press through this call, so it must run exactly once per press.
    if (!isPress()) return;
    if (confirmations + 1 === CONFIRMATIONS) onAccept();
    else setConfirmations(confirmations + 1);
  }

  const rules = tutorials.roomChatPolicyWarning;
  // The status text is present from the start, though empty, so that screen readers announce its
  // changes. Its minimum height keeps the button in place when the first hint appears. The button
  // is outside the ScrollView and stays visible while long rules scroll.
  return (
    <SafeAreaView style={FULL_FLEX}>
      <ScrollView style={FULL_FLEX} contentContainerStyle={styles.rules}>
        <Text role="heading" style={styles.title}>
          {rules.title}
        </Text>
        <View style={styles.row}>
          <Rule picture={noProstitution} text={rules.noProstitution} />
          <Rule picture={noNude} text={rules.noNude} />
        </View>
        <View style={styles.row}>
          <Rule picture={noPolitic} text={rules.noPoliticAndReligion} />
          <Rule picture={noScams} text={rules.noViolence} />
        </View>
      </ScrollView>
      <View style={styles.end}>
        <Text role="status" style={styles.hint}>
          {confirmations > 0
            ? commonHints.formatString(commonHints.pressConfirmationMoreNTimes, String(CONFIRMATIONS - confirmations))
            : null}
        </Text>
        <PrimaryButton text={rules.confirmMessage} style={styles.button} onPress={confirm} />
      </View>
    </SafeAreaView>
  );
}

/** The rules for rooms. Shown each time until the user has accepted them. */
export class RoomWarningModal extends BaseScreen {
  /**
   * The mark is stored before the page is dismissed, so whatever runs after the dismissal finds
   * the rules accepted. An arrow function, because `RoomRules` calls it without the instance.
   */
  private readonly accept = () => {
    store.dispatch(changeTutorialState(TUT_ROOM_WARNING, true));
    dismissModal(this.props.componentId);
  };

  override getStatusBarStyle() {
    return 'light-content' as const;
  }

  override getStatusBarBackgroundColor() {
    return 'black';
  }

  override isModal() {
    return true;
  }

  override render() {
    return <RoomRules onAccept={this.accept} />;
  }
}

/**
 * With signs of 100, the inset of 2 gives a disc of 96. Its radius of 100 is more than half of
 * that, which makes it a full circle just inside the picture's edge.
 */
const styles = StyleSheet.create({
  rules: { flexGrow: 1, justifyContent: 'center', gap: 4 * MARGIN_V, padding: MARGIN_H_MEDIUM },
  title: { ...FLATTEN_STYLES.h5Text, color: 'white', textAlign: 'center' },
  row: { flexDirection: 'row', gap: MARGIN_H_MEDIUM },
  rule: { flex: 1, alignItems: 'center', gap: 1.5 * MARGIN_V },
  sign: { width: SIGN_SIZE, height: SIGN_SIZE },
  disc: { position: 'absolute', inset: 2, borderRadius: SIGN_SIZE, backgroundColor: HOT_COLOR },
  picture: { width: SIGN_SIZE, height: SIGN_SIZE },
  text: { ...FLATTEN_STYLES.body2Text, ...BALANCED, color: 'white', textAlign: 'center' },
  end: { gap: MARGIN_V, padding: MARGIN_H_MEDIUM },
  hint: { ...FLATTEN_STYLES.captionText, minHeight: 18, color: TEXT_WHITE_PRIMARY, textAlign: 'center' },
  button: { alignSelf: 'stretch', borderColor: PRIMARY_DARK, borderRadius: BORDER_RADIUS_MEDIUM },
});
