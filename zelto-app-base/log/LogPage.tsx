/*
 * Draws the log from the store as white lines on black, with the app version in a corner and
 * buttons to close the screen or clear the log. The list follows the store by itself, so clearing
 * only needs to dispatch an action.
 */
import { SafeAreaView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BORDER, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { APP_JS_VERSION } from 'zelto-app-base/model/appConstants';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { clearLogs } from './state';

/**
 * A component of its own, because a class screen can't use hooks; this way only the list is drawn
 * again when a line is added. The index serves as key since lines can repeat. Trimming the log
 * shifts the keys, which does no harm to plain text without state.
 */
function Lines() {
  const logs = useSelector((state: RootState) => state.logState.logs);
  return logs.toArray().map((line, index) => (
    <Text key={index} style={styles.line}>
      {line}
    </Text>
  ));
}

/** Shows the app's log to testers. */
export class LogPage extends BaseScreen {
  private readonly close = () => dismissModal(this.props.componentId);

  /**
   * Flushing here rather than at each press of Clear means one flush, however often the log was
   * cleared.
   */
  override onDestroy() {
    flushReduxStore();
  }

  /**
   * Light icons, because the screen behind the status bar is black.
   */
  override getStatusBarStyle() {
    return 'light-content' as const;
  }

  /**
   * Clear doesn't leave an empty list: the reducer starts a new log with a fresh header line.
   */
  override render() {
    return (
      <SafeAreaView style={styles.screen}>
        <View style={FULL_FLEX}>
          <ScrollView contentContainerStyle={styles.lines}>
            <Lines />
          </ScrollView>
          <Text style={styles.version}>{`${commonLabels.appName}: ${APP_JS_VERSION}`}</Text>
        </View>
        <View style={styles.bar}>
          <BorderedButton
            text="Close"
            textColor={TEXT_BLACK_HINT_DISABLE}
            borderColor={TEXT_BLACK_HINT_DISABLE}
            style={styles.button}
            onPress={this.close}
          />
          <BorderedButton text="Clear" style={styles.button} onPress={() => store.dispatch(clearLogs())} />
        </View>
      </SafeAreaView>
    );
  }
}

/**
 * `version` is positioned absolutely, so it lies over the scrolling lines and takes no height from
 * them.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: 'black' },
  lines: { paddingHorizontal: PADDING_H, paddingVertical: PADDING_V, gap: MARGIN_V / 2 },
  line: { ...FLATTEN_STYLES.captionText, color: 'white' },
  version: {
    ...FLATTEN_STYLES.captionText,
    position: 'absolute',
    right: MARGIN_H,
    bottom: MARGIN_V,
    color: 'white',
  },
  bar: {
    flexDirection: 'row',
    gap: MARGIN_H,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    backgroundColor: 'white',
  },
  button: { flex: 1 },
});
