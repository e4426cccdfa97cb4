/*
 * Lets the user send something to targets in the chat or share it outside, and reports the choice
 * as a single result. The send button and the two outside options all end in `choose`, which
 * dismisses the modal and then calls `onDidSelect`. The selection lives in the state, where the
 * list updates it, and only the send button passes it on. Closing from the bar reports nothing.
 */
import { StyleSheet, View } from 'react-native';
import { PickerBar } from 'common-components/chat/pickers/PickerBar';
import { ShareTargetList } from 'common-components/chat/pickers/ShareTargetList';
import type { SharePickerResult, ShareTarget } from 'common-components/chat/pickers/shareTargets';
import { AppIcon } from 'common-components/icons/AppIcon';
import { ACCENT, NAVIGATION_BAR_BUTTON_COLOR, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface SharePickerProps {
  /**
   * Stays visible when targets are selected, with their number added after it.
   */
  title?: string;
  /** Options to share outside the chat. */
  zeltoShareEnable?: boolean;
  /**
   * Offered unless set to false, whereas sharing to Zelto must be switched on.
   */
  facebookShareEnable?: boolean;
  onDidSelect?(result: SharePickerResult): void;
}

interface SharePickerState {
  selections: readonly ShareTarget[];
}

/** Lets the user choose where to share something. */
export class SharePickerModal extends BaseScreen<SharePickerProps, SharePickerState> {
  override state: SharePickerState = { selections: [] };

  private readonly close = () => dismissModal(this.props.componentId);

  /**
   * The common end of all three ways to answer; a new way should go through here too, so that the
   * modal is also dismissed.
   */
  private readonly choose = (result: SharePickerResult) => {
    this.close();
    this.props.onDidSelect?.(result);
  };

  /**
   * An outside option answers at once with just its own flag. Targets already selected in the list
   * are not part of that result.
   */
  private readonly shareToZelto = () => this.choose({ zelto: true });
  private readonly shareToFacebook = () => this.choose({ facebook: true });
  private readonly send = () => this.choose({ selections: this.state.selections });
  private readonly changeSelections = (selections: readonly ShareTarget[]) => this.setState({ selections });

  override render() {
    const { title = commonLabels.share, zeltoShareEnable = false, facebookShareEnable = true } = this.props;
    // Drives the title, the button and its color together. With the title "Share" and two targets
    // the bar reads "Share (2)"; with none it reads "Share" and the button is disabled.
    const { length } = this.state.selections;
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <PickerBar title={length ? `${title} (${length})` : title} tintColor={NAVIGATION_BAR_BUTTON_COLOR} onClose={this.close}>
          <Touchable accessibilityLabel={commonLabels.send} disabled={!length} onPress={this.send}>
            <View style={[styles.send, length > 0 && styles.ready]}>
              <AppIcon name="send" size={16} color="white" />
            </View>
          </Touchable>
        </PickerBar>
        <ShareTargetList
          onShareZelto={zeltoShareEnable ? this.shareToZelto : undefined}
          onShareFacebook={facebookShareEnable ? this.shareToFacebook : undefined}
          onChangeSelections={this.changeSelections}
        />
      </View>
    );
  }
}

/**
 * `ready` must follow `send` in the style array, because the later background color wins. The
 * radius of 14 is half of the 28 pixel side, which makes the button a circle.
 */
const styles = StyleSheet.create({
  send: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: 28,
    height: 28,
    borderRadius: 14,
    backgroundColor: TEXT_BLACK_HINT_DISABLE,
  },
  ready: { backgroundColor: ACCENT },
});
