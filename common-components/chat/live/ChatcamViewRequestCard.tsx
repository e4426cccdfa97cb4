/*
 * Fills the shared request card with the chatcam wording and sends either answer through one
 * operation.
 */
import { memo } from 'react';
import { useOperation } from 'common-components/registries';
import { commonSentences } from 'zelto-app-base/strings/common';
import { RequestCard, type RequestCardProps } from './RequestCard';

/** Someone asks to watch the user's chatcam. */
export const ChatcamViewRequestCard = memo(function ChatcamViewRequestCard(props: RequestCardProps) {
  const answerChatcamRequest = useOperation('answerChatcamRequest');
  // The id of the message also names the request, and its owner is passed on as the sender. Giving
  // the card a skipped text is what makes its decline button appear.
  const { owner: senderId, messageId: id } = props;
  return (
    <RequestCard
      {...props}
      question={commonSentences.askToViewYourChatcam}
      accepted={commonSentences.youAcceptToViewYourChatcam}
      skipped={commonSentences.youDeniedToViewYourChatcam}
      answer={(isAccepted) => answerChatcamRequest({ id, senderId, isAccepted })}
    />
  );
});
