import '../slices';
import { beginAttempt, closeCamStream } from 'zelto-app-base/live/lifecycle';
import { NO_PICTURE } from 'zelto-app-base/live/model/failure';
import { mayWatch } from 'zelto-app-base/live/model/presence';
import { getChatcamInfo } from 'zelto-app-base/live/operations';
import { reportEnd } from 'zelto-app-base/live/release';
import { selectChatCamStreamMap, selectStream } from 'zelto-app-base/live/selectors';
import { isCamera, type StreamInfo } from 'zelto-app-base/live/state';
import { APP_STATE_ACTIVE } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { CHAT_CAM_STATUS_INITIALIZING, CHAT_CAM_STATUS_STREAMING, type StreamMode } from 'zelto-app-base/model/streams';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import { selectCurrentAppState } from 'zelto-app-base/shell/selectors';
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
  readonly autoPlay: boolean;
  readonly wantsSound: boolean;
  /** The attempt that it shows of the user's own stream. */
  readonly attempt?: symbol | null;
}

/** How long a view counts after it has gone, because the stream may be moving from one window to another. */
const MOVING_TIME = TIME_SEC;
/** After a failed attempt to connect, the next one begins this long after its start. */
const ATTEMPT_INTERVAL = 5 * TIME_SEC;

const { dispatch, getState } = store;

const shows = ({ streamMode }: LiveView, stream: StreamInfo) => !streamMode || streamMode === stream.streamMode;

/** Whether the service has yet to answer. Until then, the stream is neither closed nor requested again. */
const isRequested = (stream?: StreamInfo) => stream?.status === CHAT_CAM_STATUS_INITIALIZING && !stream.janus;

/** Keeps another user's stream connected exactly while a view can show it. */
class Keeper {
  private readonly streamerId: string;
  private readonly views = new Set<LiveView>();
  /** After a failure, runs until the next attempt to connect may begin. */
  private pause?: ReturnType<typeof setTimeout>;
  /** Whether any view wants sound. Undefined without views, so that the next one resets what the user has chosen. */
  private wantsSound?: boolean;

  constructor(streamerId: string) {
    this.streamerId = streamerId;
  }

  add(view: LiveView): void {
    this.views.add(view);
    this.updateSound();
    const stream = selectStream(getState(), this.streamerId);
    // the phone may have missed that the streamer has changed the mode
    if (stream && !shows(view, stream)) void dispatch(getChatcamInfo({ id: this.streamerId }));
    this.connectNow();
  }

  remove(view: LiveView): void {
    this.views.delete(view);
    this.updateSound();
    const stream = selectStream(getState(), this.streamerId);
    const wasLast = ![...this.views].some(({ attempt }) => attempt === view.attempt);
    // the user must not be live without seeing it; their next stream may still wait for its window
    if (isCamera(stream) && stream.attempt === view.attempt && wasLast) void dispatch(closeCamStream());
    this.check();
  }

  /** Connects if needed, even right after a failure. */
  connectNow(): void {
    this.endPause();
    this.check();
  }

  private endPause(): void {
    clearTimeout(this.pause);
    this.pause = undefined;
  }

  private updateSound(): void {
    const wantsSound = this.views.size ? [...this.views].some((view) => view.wantsSound) : undefined;
    if (wantsSound === this.wantsSound) return;
    this.wantsSound = wantsSound;
    if (wantsSound !== undefined) dispatch(setSubcriptionStreamAudio(this.streamerId, wantsSound));
  }

  private isNeeded(stream: StreamInfo): boolean {
    const mayConnect = mayWatch(stream) && selectCurrentAppState(getState()) === APP_STATE_ACTIVE;
    // a connection stays if the user leaves the app for a moment, or would now need a passcode
    const isOpen = Boolean(stream.janus) || mayConnect;
    return stream.alive && isOpen && [...this.views].some((view) => shows(view, stream));
  }

  /** The only place that begins and ends watching. Called after every change that can matter. */
  check(): void {
    const { streamerId } = this;
    const stream = selectStream(getState(), streamerId);
    if (isCamera(stream) || isRequested(stream)) return;
    if (!stream || !this.isNeeded(stream)) {
      this.endPause();
      void dispatch(closeCamStream({ streamerId }));
    } else if (stream.status === CHAT_CAM_STATUS_STREAMING) {
      // if the connection is lost, it is replaced at once
      this.endPause();
    } else if (!stream.janus && !this.pause && [...this.views].some(({ autoPlay }) => autoPlay)) {
      void this.connect();
    }
  }

  private async connect(): Promise<void> {
    const { streamerId } = this;
    const token = selectToken(getState());
    this.pause = setTimeout(() => this.connectNow(), ATTEMPT_INTERVAL);
    const attempt = dispatch(beginAttempt(streamerId, { status: CHAT_CAM_STATUS_INITIALIZING }));
    const failure = await dispatch(getChatcamInfo({ id: streamerId }));
    if (failure) return attempt.fail(failure);
    const stream = attempt.getStream();
    if (!stream) return;
    if (!this.isNeeded(stream)) return dispatch(closeCamStream(stream));
    const answer = await service.subcribeStream(token, { streamerId, passcode: stream.passcode }).catch(attempt.fail);
    if (!answer) return;
    const { code, data } = answer;
    if (code !== ApiErrorCode.RESPONSE_CODE_OK) {
      return attempt.fail({ name: NO_PICTURE, message: `Call Subcribe API error: ${code}`, code });
    }
    // another user may have signed in
    if (!attempt.getStream()) return reportEnd(stream, token);
    attempt.update({ isCounted: true });
    if (!this.isNeeded(attempt.getStream()!)) return dispatch(closeCamStream(stream));
    if (!data?.streamUrl || !data.streamAccessToken) return attempt.fail({ message: 'No Stream Info' });
    dispatch(connect(attempt, data));
  }
}

const keepers = new Map<string, Keeper>();

function getKeeper(streamerId: string): Keeper {
  const keeper = keepers.get(streamerId) ?? new Keeper(streamerId);
  keepers.set(streamerId, keeper);
  return keeper;
}

const readState = () => [selectChatCamStreamMap(getState()), selectCurrentAppState(getState())];

let previous = readState();
store.subscribe(() => {
  const now = readState();
  if (now.every((value, index) => value === previous[index])) return;
  previous = now;
  for (const keeper of keepers.values()) keeper.check();
});

/** Tells that a view can show a stream from now on. */
export const watchStream =
  (view: LiveView): ThunkAction<void> =>
  () =>
    getKeeper(view.streamerId).add(view);

/** Tells that a view has gone. */
export const leaveStream =
  (view: LiveView): ThunkAction<void> =>
  () =>
    void setTimeout(() => getKeeper(view.streamerId).remove(view), MOVING_TIME);

/** Connects at once after a failure. */
export const retryStream =
  ({ streamerId }: Pick<LiveView, 'streamerId'>): ThunkAction<void> =>
  () =>
    getKeeper(streamerId).connectNow();
