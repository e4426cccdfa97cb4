import { ApiError } from 'zelto-app-base/service-client/request';
import type { Dispatch, GetState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { isLogin, selectPerson, selectToken } from './selectors';

export interface Session {
  token: string;
  dispatch: Dispatch;
  getState: GetState;
  /** Changes the store with what a reply says, unless another person uses the app: it would tell them about this one. */
  update(action: StoreAction): void;
  /** Gives the reply that a callback waits for, or nothing when another person uses the app by then. */
  receive<Reply>(reply: Promise<Reply>): Promise<Reply | undefined>;
}

type Run = (session: Session) => Promise<unknown>;

/** An operation that calls the service. Without a session it does nothing, and a call that fails ends it quietly. */
export function inSession(run: Run): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    if (!token) return;
    const person = selectPerson(getState());
    const isSamePerson = () => selectPerson(getState()) === person;
    const update = (action: StoreAction) => {
      if (isSamePerson()) dispatch(action);
    };
    const receive = async <Reply>(reply: Promise<Reply>) => {
      const received = await reply;
      return isSamePerson() ? received : undefined;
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
