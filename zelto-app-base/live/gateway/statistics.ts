interface Received {
  framesDecoded: number;
  bytesReceived: number;
  /** In ms. */
  timestamp: number;
}

/** What has arrived of the picture so far; nothing before the first of it. */
export async function readVideo(pc: RTCPeerConnection): Promise<Received | undefined> {
  const reports = Array.from((await pc.getStats()).values()) as (RTCInboundRtpStreamStats & Received)[];
  return reports.find(({ type, kind }) => type === 'inbound-rtp' && kind === 'video');
}
