/*
 * Shows a modal form for the title, description, place and time of an invitation. The inputs are
 * bound to the `FORM_INVITATION` form, so the screen holds no values and hands none over when the
 * user finishes. The close button dismisses this modal alone, while finishing dismisses all
 * modals.
 */
import { StyleSheet, View } from 'react-native';
import { FormTextInput, type FormTextInputProps } from 'common-components/forms/FormTextInput';
import { BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { FORM_INVITATION } from 'zelto-app-base/forms/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissAllModals, dismissModal } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import { InvitationBar } from './InvitationBar';
import { InvitationEndBar } from './InvitationEndBar';
import { createInvitation } from './operations';

/**
 * Ties an input to the invitation form and uses its placeholder as the accessibility label. The
 * label comes before the spread, so a caller can override it. `style` is taken out first and
 * appended, so it adds to the field style instead of replacing it.
 */
function Field({ style, ...input }: Omit<FormTextInputProps, 'form'>) {
  return (
    <FormTextInput
      form={FORM_INVITATION}
      accessibilityLabel={input.placeholder}
      placeholderTextColor={TEXT_BLACK_SECONDARY}
      {...input}
      style={[styles.field, style]}
    />
  );
}

/**
 * Needs no component, since it uses the store directly. The modals are dismissed right after the
 * dispatch, without waiting for a result.
 */
function finish(): void {
  store.dispatch(createInvitation());
  dismissAllModals();
}

/** Lets the user enter place and time. */
export class InvitationEditor extends BaseScreen {
  override isModal(): boolean {
    return true;
  }

  override render() {
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <InvitationBar onClose={() => dismissModal(this.props.componentId)} />
        <ScrollView keyboardShouldPersistTaps="handled" style={styles.scroller} contentContainerStyle={styles.fields}>
          <Field valueName="title" placeholder="Tiêu đề" />
          <Field valueName="description" placeholder="Nội dung" multiline style={styles.description} />
          <Field valueName="place" placeholder="Điểm hẹn" />
          <Field valueName="time" placeholder="Giờ chơi" />
        </ScrollView>
        <InvitationEndBar text="Hoàn Tất" onPress={finish} />
      </View>
    );
  }
}

/**
 * The fixed height gives the multiline description more room than the minimum of 48 that the other
 * fields have.
 */
const styles = StyleSheet.create({
  scroller: { flex: 1 },
  fields: { gap: MARGIN_H_MEDIUM, padding: MARGIN_H_MEDIUM },
  field: {
    ...FLATTEN_STYLES.body1Text,
    minHeight: 48,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: MARGIN_V,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_LARGE,
    color: TEXT_BLACK_PRIMARY,
  },
  description: { height: 72 },
});
