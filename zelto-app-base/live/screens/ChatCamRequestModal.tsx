/*
 * Shows the pending requests to watch the user's chatcam as cards in a sheet. RequestSheet does
 * the shared work: it gets the selector for the requests and a function that draws one card from
 * the props it supplies.
 */
import { ChatcamViewRequestCard } from 'common-components/chat/live/ChatcamViewRequestCard';
import { selectChatcamRequests } from 'zelto-app-base/live/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { commonLabels } from 'zelto-app-base/strings/common';
import { RequestSheet } from './RequestSheet';

/** The people who ask to watch the user's chatcam. */
export class ChatCamRequestModal extends BaseScreen {
  override render() {
    return (
      <RequestSheet
        componentId={this.props.componentId}
        title={commonLabels.requests}
        selectRequests={selectChatcamRequests}
        renderCard={(card) => <ChatcamViewRequestCard {...card} />}
      />
    );
  }
}
