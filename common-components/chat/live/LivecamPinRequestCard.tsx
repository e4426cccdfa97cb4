import { memo } from 'react';
import { useOperation } from 'common-components/registries';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { RequestCard, type RequestCardProps } from './RequestCard';

interface LivecamPinRequestCardProps extends RequestCardProps {
  /** The room of the user's livecam. */
  conversationId: string;
  /** The streamer whose camera is to be added. */
  attachmentId: string;
}

/** Someone asks to show their camera in the user's livecam room. */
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
