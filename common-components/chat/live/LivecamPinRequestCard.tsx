import { memo } from 'react';
import { useOperation } from 'common-components/registries';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { RequestCard, type RequestCardProps } from './RequestCard';

export interface LivecamPinRequestCardProps extends RequestCardProps {
  /** The room of the user's livecam. */
  conversationId: string;
  /** The streamer of the camera that shall stand in it. */
  attachmentId: string;
}

/** Somebody asks to show their camera in the room of the user's livecam. */
export const LivecamPinRequestCard = memo(function LivecamPinRequestCard({
  conversationId,
  attachmentId,
  ...props
}: LivecamPinRequestCardProps) {
  const acceptLivecamPartyRequest = useOperation('acceptLivecamPartyRequest');
  const { messageId: id } = props;
  return (
    <RequestCard
      {...props}
      question={commonSentences.askToLivecamParty}
      accepted={commonLabels.accepted}
      answer={() => acceptLivecamPartyRequest({ id, conversationId, attachmentId })}
    />
  );
});
