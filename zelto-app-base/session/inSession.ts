import { ApiError } from 'zelto-app-base/service-client/request';
import type { Dispatch, GetState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { isLogin, selectPerson, selectToken } from './selectors';

export interface Session {
  token: string;
  dispatch: Dispatch;
  getState: GetState;
  /**
   * Updates the store with data from a reply, unless another user has signed in meanwhile. The data belongs to the
   * previous one.
   */
  update(action: StoreAction): void;
  /** Resolves to the reply, or to undefined if another user has signed in meanwhile. */
  receive<Reply>(reply: Promise<Reply>): Promise<Reply | undefined>;
}

type Run = (session: Session) => Promise<unknown>;

/**
 * Creates an operation that calls the service. Does nothing without a session. A failed call ends it without an error.
 */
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

/** Like `inSession`, but does nothing for guests. */
export function inAccount(run: Run): ThunkAction<Promise<void>> {
  return inSession(async (session) => {
    if (isLogin(session.getState())) await run(session);
  });
}
