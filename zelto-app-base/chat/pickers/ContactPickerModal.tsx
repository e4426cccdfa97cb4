/*
 * Shows a list of chat contacts under a bar and hands the chosen ones to the caller. The list
 * reports each change of the selection, which is kept in the screen's state, and the bar's title
 * and button are derived from that state on each render. Pressing the button dismisses the modal
 * and then passes the selection to `onDidSelect`. Closing from the bar only dismisses it, so the
 * caller gets no call in that case.
 */
import { View } from 'react-native';
import { FlatTextButton } from 'common-components/buttons/FlatTextButton';
import { PickerBar } from 'common-components/chat/pickers/PickerBar';
import { ShareTargetList } from 'common-components/chat/pickers/ShareTargetList';
import type { ShareTarget } from 'common-components/chat/pickers/shareTargets';
import { NAVIGATION_BAR_BUTTON_COLOR, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface ContactPickerModalProps {
  /**
   * Shown only while nothing is selected; after that a common label with the count takes its
   * place.
   */
  title?: string;
  doneButtonLabel?: string;
  /** All targets are contacts. */
  onDidSelect?(result: { selections: readonly ShareTarget[] }): void;
}

interface ContactPickerState {
  selections: readonly ShareTarget[];
}

/**
 * Serves as both filters of the list, so that neither recent conversations nor rooms are accepted.
 * It is defined outside the class, so the list gets the same function on each render.
 */
const acceptNone = () => false;

/** Lets the user choose some of their chat contacts. */
export class ContactPickerModal extends BaseScreen<ContactPickerModalProps, ContactPickerState> {
  override state: ContactPickerState = { selections: [] };

  private readonly close = () => dismissModal(this.props.componentId);

  private readonly submit = () => {
    this.close();
    this.props.onDidSelect?.({ selections: this.state.selections });
  };

  /**
   * Takes the array as the complete new selection; nothing is merged with the earlier one.
   */
  private readonly changeSelections = (selections: readonly ShareTarget[]) => this.setState({ selections });

  /**
   * With one contact the result is the singular label followed by "(1)", with three it is the
   * plural label followed by "(3)".
   */
  private getTitle(): string {
    const { length } = this.state.selections;
    if (!length) return this.props.title ?? commonLabels.selection;
    return `${length > 1 ? commonLabels.selections : commonLabels.selection} (${length})`;
  }

  override render() {
    const { doneButtonLabel = commonLabels.done } = this.props;
    // Disables the button and also removes its handler, so `submit` isn't reachable from it with
    // an empty selection.
    const isEmpty = !this.state.selections.length;
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <PickerBar title={this.getTitle()} tintColor={NAVIGATION_BAR_BUTTON_COLOR} onClose={this.close}>
          <FlatTextButton
            text={doneButtonLabel}
            tintColor={NAVIGATION_BAR_BUTTON_COLOR}
            disabled={isEmpty}
            disabledColor={TEXT_BLACK_HINT_DISABLE}
            onPress={isEmpty ? undefined : this.submit}
          />
        </PickerBar>
        <ShareTargetList
          shouldAcceptRecentConversation={acceptNone}
          shouldAcceptRoom={acceptNone}
          onChangeSelections={this.changeSelections}
        />
      </View>
    );
  }
}
