/*
 * Wraps the conversation details in a screen with a portrait layout and a centred title. Each
 * resume asks for fresh information about the conversation, while the details read it from the
 * store by its id, so the result of the request isn't needed here.
 */
import type { Options } from 'platform/navigation';
import { getConversationInfos } from 'zelto-app-base/chat/conversations/infos';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ConversationDetails } from './ConversationDetails';

interface ChatDetailPageProps {
  /** Id of the conversation. */
  id: string;
  topicId?: string;
}

/** A conversation's picture, members, topics and notification settings. */
export class ChatDetailPage extends BaseScreen<ChatDetailPageProps> {
  /**
   * As a function, this reads the title label at each call, not once when the module loads.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.infoDetail } } },
    },
  });

  override onResume(): void {
    void store.dispatch(getConversationInfos({ ids: [this.props.id] }));
  }

  override render() {
    const { id, componentId } = this.props;
    return <ConversationDetails id={id} componentId={componentId} />;
  }
}
