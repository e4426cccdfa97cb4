/*
 * Joins the notification list and the permission strip into one tab and leaves the rest of the
 * rendering to AccountTabPage.
 */
import type { Options } from 'platform/navigation';
import { AccountTabPage } from 'zelto-app-base/login/AccountTabPage';
import { createPublicCamButton, PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';
import { NotificationList } from './NotificationList';
import { PermissionStrip } from './PermissionStrip';

/** The Notifications tab. */
export class NotificationPage extends AccountTabPage {
  /**
   * The shared top bar is spread first, so the title and buttons given here win over its own.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.notifications } } },
      rightButtons: [createPublicCamButton()],
    },
  });

  /**
   * The strip needs no visit number, as it reads the store itself.
   */
  protected override renderContent(visit: number) {
    return (
      <>
        <NotificationList visit={visit} />
        <PermissionStrip />
      </>
    );
  }
}
