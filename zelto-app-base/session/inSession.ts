import { isConnected, whenConnected } from 'platform/network';
import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import type { Answer } from 'zelto-app-base/service-client/askAgain';
import { ApiError, isAnswered } from 'zelto-app-base/service-client/request';
import { endChange, type OwnChange, showChange } from 'zelto-app-base/store/ownChanges';
import type { Dispatch, GetState, Operation, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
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
  /** Receives an answer and keeps it. If it is outdated because a newer one takes long, keeps that one later, too. */
  load<Reply>(answer: Answer<Reply>, keep: (reply: Reply) => void): Promise<Reply | undefined>;
  /**
   * Shows a change of the user at once, and sends it. Until the service has answered, no other answer alters what `show`
   * has changed. If the service refuses, the change is undone, and the user is told why. `again` reads all that `show` has
   * changed, if the service may have something else. Resolves like `receive`, or to undefined if the answer was lost but
   * `again` has shown that the service has the change.
   */
  change<Reply>(show: () => unknown, send: () => Promise<Reply>, again: Operation<object | boolean>): Promise<Reply | undefined>;
  /** Like `change`, but what it shows stays even if the service refuses, and the user isn't told. */
  changeAnyway<Reply>(show: () => unknown, send: () => Promise<Reply>, again: ThunkAction): Promise<Reply | undefined>;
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
    const load = async <Reply>(answer: Answer<Reply>, keep: (reply: Reply) => void) => {
      const apply = (reply: Reply) => {
        if (!isSamePerson()) return undefined;
        keep(reply);
        return reply;
      };
      void answer.newer.then(apply);
      return apply(await answer);
    };
    const end = (shown: OwnChange, again: ThunkAction, isUndone = false) => {
      dispatch(endChange(shown, isUndone));
      if (isUndone || shown.isDisputed) void whenConnected().then(() => isSamePerson() && dispatch(again));
    };
    const changeAnyway: Session['changeAnyway'] = async (show, send, again) => {
      const shown = showChange(dispatch, getState, show);
      try {
        return await receive(send());
      } finally {
        end(shown, again);
      }
    };
    const change: Session['change'] = async (show, send, again) => {
      const shown = showChange(dispatch, getState, show);
      try {
        const reply = await receive(send());
        end(shown, again);
        return reply;
      } catch (failure) {
        shown.isDisputed = false;
        // the service may have accepted the change although its answer was lost
        const isRead = !isAnswered(failure as ApiError) && isConnected() && isSamePerson() && (await dispatch(again));
        const isRefused = !isRead || shown.isDisputed;
        end(shown, again, isRefused);
        if (!isRefused) return undefined;
        if (isSamePerson()) informOfRefusal(failure as ApiError);
        throw failure;
      }
    };
    try {
      return await run({ token, dispatch, getState, update, receive, load, change, changeAnyway });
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
