/** What the plugin of a handle says. Which fields there are depends on the plugin and on what it tells. */
export interface PluginData {
  videoroom?: string;
  streaming?: string;
  /** "ok" follows each request "configure" that was accepted. */
  configured?: string;
  /** Of a publisher who has joined: what viewers name it by. */
  id?: number;
  streams?: { type: string; active?: boolean }[];
  error_code?: number;
  error?: string;
}

/** A message from the gateway. */
export interface JanusEvent {
  janus: string;
  /** The request that this answers. */
  transaction?: string;
  /** The handle that this concerns. */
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
  /** What newer gateways say in place of `nacks`. */
  lost?: number;
}

/** A local way to reach the phone. */
export type Candidate = Pick<RTCIceCandidateInit, 'candidate' | 'sdpMid' | 'sdpMLineIndex'>;

/** A request to the gateway, without what most requests carry. */
export type JanusRequest =
  | { janus: 'create' | 'hangup' | 'detach' | 'destroy' }
  | { janus: 'attach'; plugin: string }
  | { janus: 'message'; body: object }
  | { janus: 'trickle'; candidate: Candidate }
  | { janus: 'keepalive'; session_id?: number };

/** A text of ours or of the gateway, or what the browser's media threw. */
export type Failure = string | Error;

export interface Callbacks {
  success?(): void;
  error?(reason: Failure): void;
}
