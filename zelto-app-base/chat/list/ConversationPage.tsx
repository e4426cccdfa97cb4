/*
 * Defines the page behind the Messages tab: its top bar, its content and its answer to the back
 * button. The content is left to MessagesTabs, which gets the visit number handed to
 * renderContent.
 */
import type { Options } from 'platform/navigation';
import { AccountTabPage } from 'zelto-app-base/login/AccountTabPage';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  CONVERSATION_LIST_EDIT_BUTTON,
  createChatCamButton,
  PORTRAIT_LAYOUT,
  VISIBLE_TOP_BAR,
} from 'zelto-app-base/navigation/options';
import { store } from 'zelto-app-base/store/store';
import { MessagesTabs } from './MessagesTabs';
import { showTab } from './operations';
import { selectConversationScreenIndex } from './selectors';

/** The Messages tab. */
export class ConversationPage extends AccountTabPage {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'ConversationScreenTitle', alignment: 'center' } },
      ...(DeviceInfo.isIos
        ? { leftButtons: [CONVERSATION_LIST_EDIT_BUTTON], rightButtons: [createChatCamButton()] }
        : { rightButtons: [createChatCamButton(), CONVERSATION_LIST_EDIT_BUTTON] }),
    },
  });

  /**
   * Back leads to the first tab before it leaves the page: at index 2 it shows tab 0 and returns
   * true, and at index 0 the base class decides. The state is read directly, since no hook can be
   * used here.
   */
  override onBackPress(): boolean {
    if (selectConversationScreenIndex(store.getState()) === 0) return super.onBackPress();
    store.dispatch(showTab(0));
    return true;
  }

  protected override renderContent(visit: number) {
    return <MessagesTabs visit={visit} />;
  }
}
