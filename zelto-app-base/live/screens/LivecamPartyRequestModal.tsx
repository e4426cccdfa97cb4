/*
 * Shows the requests to join the user's livecam with a camera as cards in the shared RequestSheet.
 * Besides the common card props, each card needs the room and the attachment of its request, so
 * renderCard also reads the request itself.
 */
import { LivecamPinRequestCard } from 'common-components/chat/live/LivecamPinRequestCard';
import { selectLivecamPartyRequests } from 'zelto-app-base/live/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { commonLabels } from 'zelto-app-base/strings/common';
import { RequestSheet } from './RequestSheet';

/** The people who ask to show their cameras in the user's livecam room. */
export class LivecamPartyRequestModal extends BaseScreen {
  override render() {
    return (
      <RequestSheet
        componentId={this.props.componentId}
        title={commonLabels.livecamGroupRequestList}
        selectRequests={selectLivecamPartyRequests}
        renderCard={(card, { roomId, attachmentId }) => (
          <LivecamPinRequestCard {...card} conversationId={roomId} attachmentId={attachmentId} />
        )}
      />
    );
  }
}
