import { whenConnected } from 'platform/network';
import { ApiError } from 'zelto-app-base/service-client/request';
import { endChange, showChange } from 'zelto-app-base/store/ownChanges';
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
  /**
   * Shows a change of the user at once, and sends it. If that fails, takes back what `show` has changed, and reads with
   * `again` what the service has, because it may have accepted the change although the answer was lost.
   */
  change<Reply>(show: () => unknown, send: () => Promise<Reply>, again: ThunkAction): Promise<Reply>;
  /** Like `change`, but what it shows stays even if the request fails. */
  insist<Reply>(show: () => unknown, send: () => Promise<Reply>, again: ThunkAction): Promise<Reply>;
}

type Run<Result> = (session: Session) => Promise<Result>;

/**
 * Creates an operation that calls the service. Resolves to the result of `run`, or to undefined without a session or if a
 * call failed.
 */
export function inSession<Result>(run: Run<Result>): ThunkAction<Promise<Result | undefined>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    if (!token) return undefined;
    const person = selectPerson(getState());
    const isSamePerson = () => selectPerson(getState()) === person;
    const update = (action: StoreAction) => {
      if (isSamePerson()) dispatch(action);
    };
    const receive = async <Reply>(reply: Promise<Reply>) => {
      const received = await reply;
      return isSamePerson() ? received : undefined;
    };
    const readAgain = (again: ThunkAction) => void whenConnected().then(() => isSamePerson() && dispatch(again));
    const insist: Session['insist'] = async (show, send, again) => {
      const shown = showChange(dispatch, getState, show);
      try {
        return await send();
      } finally {
        dispatch(endChange(shown));
        if (shown.isDisputed) readAgain(again);
      }
    };
    const change: Session['change'] = async (show, send, again) => {
      const shown = showChange(dispatch, getState, show);
      try {
        const reply = await send();
        dispatch(endChange(shown));
        if (shown.isDisputed) readAgain(again);
        return reply;
      } catch (failure) {
        update(endChange(shown, true));
        readAgain(again);
        throw failure;
      }
    };
    try {
      return await run({ token, dispatch, getState, update, receive, change, insist });
    } catch (failure) {
      if (!(failure instanceof ApiError)) throw failure;
      return undefined;
    }
  };
}

/** Like `inSession`, but does nothing for guests. */
export function inAccount<Result>(run: Run<Result>): ThunkAction<Promise<Result | undefined>> {
  return inSession(async (session) => (isLogin(session.getState()) ? run(session) : undefined));
}
