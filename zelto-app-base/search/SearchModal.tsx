/*
 * Puts the recent searches on a screen whose top bar holds the editable search field. The static
 * options build that bar from the screen's props, so the field and the list start from the same
 * scope. Typing and submitting happen in the header; the list below only needs the scope and the
 * id of the screen.
 */
import type { Options } from 'platform/navigation';
import { NAVIGATION_BAR_BUTTON_COLOR } from 'common-components/theme/colors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TOP_BAR_SEARCH_CANCEL_BUTTON_ID } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { SearchOptions } from './openers';
import { RecentSearches } from './RecentSearches';

type SearchModalProps = Omit<SearchOptions, 'animated'>;

/** The search screen: lets the user type a text or choose a recent search. */
export class SearchModal extends BaseScreen<SearchModalProps> {
  static options = ({ searchText, popGesture, backButtonVisible = false, scope }: SearchModalProps): Options => {
    // Chooses between two ways out, so that there is exactly one: Android, or a caller that asks
    // for it, gets the back button, and otherwise a cancel button appears on the right.
    const hasBackButton = DeviceInfo.isAndroid || backButtonVisible;
    const cancel = {
      id: TOP_BAR_SEARCH_CANCEL_BUTTON_ID,
      text: commonLabels.cancel,
      color: NAVIGATION_BAR_BUTTON_COLOR,
    };
    return {
      layout: PORTRAIT_LAYOUT,
      popGesture,
      topBar: {
        ...VISIBLE_TOP_BAR,
        backButton: { ...VISIBLE_TOP_BAR.backButton, visible: hasBackButton },
        title: {
          component: {
            name: 'SearchHeader',
            alignment: 'fill',
            passProps: { editable: true, backButtonVisible, searchText, scope },
          },
        },
        rightButtons: hasBackButton ? [] : [cancel],
      },
    };
  };

  override render() {
    return <RecentSearches componentId={this.props.componentId} scope={this.props.scope} />;
  }
}
