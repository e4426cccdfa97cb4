import type { Options } from 'platform/navigation';
import type { StatusBarStyle } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { HIDDEN_TOP_BAR } from 'zelto-app-base/navigation/options';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { LinkReader } from './LinkReader';

export interface WebPageProps {
  /** Address of the page. */
  link: string;
  /** Id of the post or comment that contains the link. */
  id?: string;
}

/** Lets people read linked pages and comment on them. */
export class WebPage extends BaseScreen<WebPageProps> {
  static options = (): Options => ({ topBar: HIDDEN_TOP_BAR });

  private readonly close = () => dismissModal(this.props.componentId);

  override isModal(): boolean {
    return true;
  }

  override getStatusBarStyle(): StatusBarStyle {
    return DeviceInfo.hasModalCards ? 'dark-content' : 'light-content';
  }

  override getStatusBarBackgroundColor(): string {
    return 'black';
  }

  override render() {
    const { id, link, componentId } = this.props;
    return <LinkReader {...{ id, link, componentId }} active={this.isAppeared()} onClose={this.close} />;
  }
}
