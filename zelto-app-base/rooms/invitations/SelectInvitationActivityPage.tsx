/*
 * Shows one coloured tile for each entry of `ACTIVITIES` and starts an invitation from the one
 * that is pressed. The chosen type goes into the same store form that the editor's fields use, and
 * then the editor opens. Neither screen has to pass values to the other.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from 'common-components/touch/Touchable';
import { BLACK_30 } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, BOTTOM_GAP, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import type { Options } from 'platform/navigation';
import { FORM_INVITATION } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { HIDDEN_TOP_BAR, PORTRAIT_LAYOUT } from 'zelto-app-base/navigation/options';
import { pop } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import { ACTIVITIES } from './activities';
import { InvitationBar } from './InvitationBar';
import { InvitationTypeIcon } from './InvitationTypeIcon';
import { openInvitationEditor } from './openers';
import type { InvitationType } from './state';

/**
 * The type is stored before the editor opens, so the form already has it when the editor appears.
 * The function takes the type as its argument, which lets all tiles share it: each tile carries
 * its own type in `data`.
 */
function choose(type: InvitationType): void {
  store.dispatch(changeValue(FORM_INVITATION, 'type', type));
  store.dispatch(openInvitationEditor());
}

/** Lets the user choose the type of an invitation. */
export class SelectInvitationActivityPage extends BaseScreen {
  /**
   * The navigation's own top bar is hidden because the screen draws an `InvitationBar` itself.
   */
  static options = (): Options => ({ layout: PORTRAIT_LAYOUT, topBar: HIDDEN_TOP_BAR });

  /**
   * Tiles follow the order of the entries in `ACTIVITIES`, and a new entry there gets a tile
   * without a change here. `Object.entries` types its keys as plain strings, hence the casts back
   * to `InvitationType`.
   */
  override render() {
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <InvitationBar onClose={() => pop(this.props.componentId)} />
        <ScrollView contentContainerStyle={styles.tiles}>
          {Object.entries(ACTIVITIES).map(([type, { label, color }]) => (
            <Touchable
              key={type}
              data={type as InvitationType}
              hitSlop={null}
              style={[styles.tile, { backgroundColor: color }]}
              onPress={choose}
            >
              <InvitationTypeIcon type={type as InvitationType} size={48} />
              <Text style={styles.label}>{label}</Text>
            </Touchable>
          ))}
        </ScrollView>
      </View>
    );
  }
}

/**
 * The label is white on whatever colour the activity has, and the shadow helps it stand out on
 * light ones.
 */
const styles = StyleSheet.create({
  tiles: { gap: MARGIN_H_MEDIUM, padding: MARGIN_H_MEDIUM, paddingBottom: BOTTOM_GAP },
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    padding: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  label: {
    ...FLATTEN_STYLES.h4Text,
    flex: 1,
    color: 'white',
    textShadowColor: BLACK_30,
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 3,
  },
});
