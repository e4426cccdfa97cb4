import { RowsOutline } from 'common-components/indicators/RowsOutline';
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Stands in the tab of the chat rooms for as long as there is nothing to show: the outline of what is to come. */
export class TabPlaceholder extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', passProps: { text: commonLabels.chatRooms }, alignment: 'center' } },
    },
  });

  override render() {
    return <RowsOutline />;
  }
}
