/*
 * Shows a list of people that fills the page, with a bar for adding members below it. The bar
 * reads the contact permission from the store by itself, so a change of the permission redraws the
 * bar without involving the page.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { PeopleList } from 'common-components/people/PeopleList';
import { PRIMARY } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { notifyUnderConstruction } from 'zelto-app-base/alerts/alerts';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { selectContactPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Renders nothing unless the permission is granted, so a refusal and an unanswered question look
 * the same. The list then takes the whole height.
 */
function AddMemberBar() {
  if (useSelector(selectContactPermission) !== PERMISSION_AUTHORIZED) return null;
  return (
    <Touchable hitSlop={null} style={styles.bar} onPress={notifyUnderConstruction}>
      <MaterialIcons name="person-add" size={25} color="white" />
      <Text style={styles.text}>{commonLabels.addMember}</Text>
    </Touchable>
  );
}

/** The user's friends, with a button to find more. */
export class SyncContactPage extends BaseScreen {
  override render() {
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <PeopleList componentId={this.props.componentId} style={FULL_FLEX} />
        <AddMemberBar />
      </View>
    );
  }
}

/**
 * The bottom space is added to the minimum height as well as to the padding, so the colour reaches
 * the screen's edge while the label stays above that space. With a space of 34, the bar is at
 * least 82 high instead of 48.
 */
const styles = StyleSheet.create({
  bar: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    gap: MARGIN_H,
    minHeight: 48 + BOTTOM_SAFE_SPACE_HEIGHT,
    paddingTop: MARGIN_V,
    paddingBottom: MARGIN_V + BOTTOM_SAFE_SPACE_HEIGHT,
    backgroundColor: PRIMARY,
  },
  text: { ...FLATTEN_STYLES.subtitle1Text, color: 'white' },
});
