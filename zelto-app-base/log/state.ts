import { List } from 'immutable';
import type { StoreAction } from 'zelto-app-base/store/types';

/** The log for testers. It must never contain tokens or user records. */
interface LogState {
  /** Oldest first. */
  logs: List<string>;
}

export const ADD_LOG = 'LOG_ACTIONS/ADD_LOG';
export const CLEAR_LOG = 'LOG_ACTIONS/CLEAR_LOG';

export type LogAction = { type: typeof ADD_LOG; texts?: unknown[] } | { type: typeof CLEAR_LOG };

export function clearLogs(): LogAction {
  return { type: CLEAR_LOG };
}

/** `toLocaleString` would take 25 ms at every start. */
const now = () => new Date().toString();
const start = (): LogState => ({ logs: List([`Log start at: ${now()}`]) });

/** Above this length only the last lines are kept. */
const MAX_LENGTH = 100;
const KEPT_LENGTH = 50;

function addLine({ logs }: LogState, texts: unknown[]): LogState {
  const kept = logs.size > MAX_LENGTH ? logs.takeLast(KEPT_LENGTH) : logs;
  return { logs: kept.push(`${texts.join(' ')} at: ${now()}`) };
}

export function logStateReducer(state = start(), action: StoreAction): LogState {
  switch (action.type) {
    case ADD_LOG:
      return action.texts?.length ? addLine(state, action.texts) : state;
    case CLEAR_LOG:
      return start();
    default:
      return state;
  }
}

export const toJs = ({ logs }: LogState) => ({ logs: logs.toArray() });

export const fromJs = ({ logs }: { logs?: string[] }): LogState => (logs ? { logs: List(logs) } : start());
