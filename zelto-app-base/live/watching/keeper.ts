import '../slices';
import { currentTime } from 'platform/clock';
import { type Attempt, beginAttempt, closeCamStream } from 'zelto-app-base/live/lifecycle';
import { NO_PICTURE } from 'zelto-app-base/live/model/failure';
import { isActive, mayWatch } from 'zelto-app-base/live/model/presence';
import { getChatcamInfo } from 'zelto-app-base/live/operations';
import { isOwn, signOff } from 'zelto-app-base/live/release';
import { selectChatCamStreamMap, selectStream } from 'zelto-app-base/live/selectors';
import type { StreamError, StreamInfo } from 'zelto-app-base/live/state';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { CHAT_CAM_STATUS_INITIALIZING, type StreamMode } from 'zelto-app-base/model/streams';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { connect } from './connection';
import { setSubcriptionStreamAudio } from './sound';

/** A place on screen that can show a stream. */
export interface LiveView {
  readonly streamerId: string;
  /** The only mode that it shows. Without it, it shows any stream. */
  readonly streamMode?: StreamMode;
  /** Whether to connect for this view. If not, it only shows a stream that is already connected. */
  readonly isStarting: boolean;
  /** Whether it wants sound. */
  readonly isHeard: boolean;
}

/** How long a view counts after it has gone, because the stream may be moving from one window to another. */
const MOVING_TIME = TIME_SEC;
/** Least time between two attempts to connect. */
const ATTEMPT_INTERVAL = 5 * TIME_SEC;

const { dispatch, getState } = store;

const shows = ({ streamMode }: LiveView, stream: StreamInfo) => !streamMode || streamMode === stream.streamMode;

/** Keeps a stream connected exactly while a view can show it. Exists as long as the stream has views. */
class Keeper {
  private readonly streamerId: string;
  private readonly views = new Set<LiveView>();
  private lastAttempt = -Infinity;
  private nextAttempt?: ReturnType<typeof setTimeout>;
  /** Whether the service has yet to answer. Until then, nothing else is started or closed. */
  private isAsking = false;
  private isHeard?: boolean;

  constructor(streamerId: string) {
    this.streamerId = streamerId;
  }

  add(view: LiveView): void {
    this.views.add(view);
    this.followSound();
    const stream = selectStream(getState(), this.streamerId);
    // the phone may have missed that the streamer has changed the mode
    if (stream && !shows(view, stream)) void dispatch(getChatcamInfo({ id: this.streamerId }));
    this.tryAgain();
  }

  /** `shown` is the attempt that the view has shown last. */
  remove(view: LiveView, shown?: symbol | null): void {
    this.views.delete(view);
    this.followSound();
    const stream = selectStream(getState(), this.streamerId);
    // the user has started another stream since then, whose window is still to come
    const isNewer = stream && isOwn(stream) && stream.attempt !== shown;
    if (isNewer && !this.views.size) keepers.delete(this.streamerId);
    else this.check();
  }

  tryAgain(): void {
    this.lastAttempt = -Infinity;
    this.check();
  }

  private followSound(): void {
    const isHeard = [...this.views].some((view) => view.isHeard);
    if (isHeard === this.isHeard || !this.views.size) return;
    this.isHeard = isHeard;
    dispatch(setSubcriptionStreamAudio(this.streamerId, isHeard));
  }

  private isNeeded(stream: StreamInfo): boolean {
    if (isOwn(stream)) return this.views.size > 0;
    // who needs access now keeps only a working connection
    const isOpen = stream.alive && (isActive(stream) || mayWatch(stream));
    return isOpen && [...this.views].some((view) => shows(view, stream));
  }

  /** The only place that begins and ends watching. Called after every change that can matter. */
  check(): void {
    if (this.isAsking) return;
    clearTimeout(this.nextAttempt);
    if (!this.views.size) keepers.delete(this.streamerId);
    const stream = selectStream(getState(), this.streamerId);
    if (!stream) return;
    if (!this.isNeeded(stream)) {
      void dispatch(closeCamStream(stream));
    } else if (!isOwn(stream) && !isActive(stream) && [...this.views].some(({ isStarting }) => isStarting)) {
      const rest = ATTEMPT_INTERVAL - elapsedSince(this.lastAttempt);
      if (rest > 0) this.nextAttempt = setTimeout(() => this.check(), rest);
      else void this.connect();
    }
  }

  private async connect(): Promise<void> {
    this.isAsking = true;
    this.lastAttempt = currentTime();
    const attempt = dispatch(beginAttempt(this.streamerId, { status: CHAT_CAM_STATUS_INITIALIZING }));
    const failure = await this.ask(attempt).catch((reason: StreamError) => reason);
    if (failure) attempt.fail(failure);
    this.isAsking = false;
    this.check();
  }

  /** Asks the service for the stream and connects to the gateway. Resolves to the reason if that isn't possible. */
  private async ask(attempt: Attempt): Promise<StreamError | undefined> {
    const { streamerId } = this;
    const failure = await dispatch(getChatcamInfo({ id: streamerId }));
    const stream = attempt.getStream();
    if (failure || !stream || !this.isNeeded(stream)) return failure;
    const token = selectToken(getState());
    const { code, data } = await service.subcribeStream(token, { streamerId, passcode: stream.passcode });
    if (code !== ApiErrorCode.RESPONSE_CODE_OK) return { name: NO_PICTURE, message: `Call Subcribe API error: ${code}`, code };
    const accepted = attempt.getStream();
    if (!accepted) {
      await signOff(stream, token);
      return undefined;
    }
    attempt.update({ isCounted: true });
    if (!data?.streamUrl || !data.streamAccessToken) return { message: 'No Stream Info' };
    if (this.isNeeded(accepted)) dispatch(connect(attempt, data));
    return undefined;
  }
}

const keepers = new Map<string, Keeper>();

let seen = selectChatCamStreamMap(getState());
store.subscribe(() => {
  const streams = selectChatCamStreamMap(getState());
  if (streams === seen) return;
  seen = streams;
  for (const keeper of keepers.values()) keeper.check();
});

/** Tells that a view can show a stream from now on. */
export function watchStream(view: LiveView): ThunkAction<void> {
  return () => {
    const { streamerId } = view;
    if (!keepers.has(streamerId)) keepers.set(streamerId, new Keeper(streamerId));
    keepers.get(streamerId)!.add(view);
  };
}

/** Tells that a view has gone. */
export function leaveStream(view: LiveView): ThunkAction<void> {
  return () => {
    const shown = selectStream(getState(), view.streamerId)?.attempt;
    setTimeout(() => keepers.get(view.streamerId)?.remove(view, shown), MOVING_TIME);
  };
}

/** Connects at once after a failure. */
export const retryStream =
  ({ streamerId }: Pick<LiveView, 'streamerId'>): ThunkAction<void> =>
  () =>
    keepers.get(streamerId)?.tryAgain();
