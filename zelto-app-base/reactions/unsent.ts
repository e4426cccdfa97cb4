import { sortBy } from 'es-toolkit';
import { onConnection } from 'platform/network';
import { sendCommentReaction } from 'zelto-app-base/comments/operations';
import { FORM_UNSENT_REACTIONS, getForm } from 'zelto-app-base/forms/selectors';
import { sendFeedReaction } from 'zelto-app-base/posts/operations';
import { store } from 'zelto-app-base/store/store';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import type { Reaction, UnsentReaction } from './sending';

const SENDERS: Partial<Record<UnsentReaction['kind'], (reaction: Reaction) => Operation>> = {
  post: sendFeedReaction,
  comment: sendCommentReaction,
};

/** Sends the reactions again that the service may not have received, in their order. */
export function sendUnsentReactions(): ThunkAction<void> {
  return (dispatch, getState) => {
    const kept = Object.values(getForm(FORM_UNSENT_REACTIONS, getState)) as (UnsentReaction | undefined)[];
    for (const { kind, ...reaction } of sortBy(
      kept.flatMap((each) => (each?.kind ? [each] : [])),
      ['time'],
    )) {
      const send = SENDERS[kind];
      if (send) void dispatch(send(reaction));
    }
  };
}

onConnection(({ connected }) => {
  if (connected) store.dispatch(sendUnsentReactions());
});
