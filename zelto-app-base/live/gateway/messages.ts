/** Data from a plugin. The fields depend on the plugin and the event. */
export interface PluginData {
  videoroom?: string;
  streaming?: string;
  /** "ok" for each accepted "configure" request. */
  configured?: string;
  /** Id of a publisher who has joined. Viewers subscribe to it. */
  id?: number;
  streams?: { type: string; active?: boolean }[];
  error_code?: number;
  error?: string;
}

/** A message from the gateway. */
export interface JanusEvent {
  janus: string;
  /** The request that this event answers. */
  transaction?: string;
  /** The handle that this event belongs to. */
  sender?: number;
  session_id?: number;
  data?: { id: number };
  plugindata?: { data: PluginData };
  jsep?: RTCSessionDescriptionInit;
  error?: { code: number; reason: string };
  type?: string;
  receiving?: boolean;
  uplink?: boolean;
  nacks?: number;
  /** Replaces `nacks` in newer gateways. */
  lost?: number;
}

/** A local ICE candidate. */
export type Candidate = Pick<RTCIceCandidateInit, 'candidate' | 'sdpMid' | 'sdpMLineIndex'>;

/** A request to the gateway, without the common fields. */
export type JanusRequest =
  | { janus: 'create' | 'hangup' | 'detach' | 'destroy' }
  | { janus: 'attach'; plugin: string }
  | { janus: 'message'; body: object }
  | { janus: 'trickle'; candidate: Candidate }
  | { janus: 'keepalive'; session_id?: number };

/** A message of this client or the gateway, or an error thrown by the browser. */
export type Failure = string | Error;

export interface Callbacks {
  success?(): void;
  error?(reason: Failure): void;
}
