import { ApiError } from 'zelto-app-base/service-client/request';
import type { Dispatch, GetState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { isLogin, selectToken } from './selectors';

export interface Session {
  token: string;
  dispatch: Dispatch;
  getState: GetState;
  /** Changes the store with what a reply says, unless the session has ended: it would tell a user about another one. */
  update(action: StoreAction): void;
  /** Gives the reply that a callback waits for, or nothing when the session has ended meanwhile. */
  receive<Reply>(reply: Promise<Reply>): Promise<Reply | undefined>;
}

type Run = (session: Session) => Promise<unknown>;

/** An operation that calls the service. Without a session it does nothing, and a call that fails ends it quietly. */
export function inSession(run: Run): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    if (!token) return;
    const isOpen = () => selectToken(getState()) === token;
    const update = (action: StoreAction) => {
      if (isOpen()) dispatch(action);
    };
    const receive = async <Reply>(reply: Promise<Reply>) => {
      const received = await reply;
      return isOpen() ? received : undefined;
    };
    try {
      await run({ token, dispatch, getState, update, receive });
    } catch (failure) {
      if (!(failure instanceof ApiError)) throw failure;
    }
  };
}

/** An operation for signed-in users: for guests it does nothing. */
export function inAccount(run: Run): ThunkAction<Promise<void>> {
  return inSession(async (session) => {
    if (isLogin(session.getState())) await run(session);
  });
}
