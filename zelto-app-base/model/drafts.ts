import { omit } from 'es-toolkit';
import { change } from './change';

/** A slice that keeps unsent texts for each user of this phone. */
export interface Drafts<Draft> {
  /** The user who signed in last. */
  userId?: string;
  /** Drafts of other users of this phone, by user id. */
  waiting?: Readonly<Record<string, Draft>>;
}

interface Exchange<State, Draft> {
  /** Returns the draft of the previous user; nothing when there is nothing to keep. */
  take(state: State): Draft | undefined;
  /** Returns the slice with the draft of the new user, if any, in place of the previous one's. */
  put(state: State, draft?: Draft): State;
}

/** Hides the draft of the previous user and restores that of the new one. Texts written by a guest stay for the new user. */
export function changeWriter<Draft, State extends Drafts<Draft>>(
  state: State,
  { userId, anonymous }: { userId?: string; anonymous: boolean },
  { take, put }: Exchange<NoInfer<State>, Draft>,
): State {
  if (!userId || anonymous) return state;
  const { userId: lastId, waiting = {} } = state;
  if (lastId === undefined || lastId === userId) return change(state, { userId } as Partial<State>);
  const others = omit(waiting, [userId]);
  const draft = take(state);
  return { ...put(state, waiting[userId]), userId, waiting: draft ? { ...others, [lastId]: draft } : others };
}
