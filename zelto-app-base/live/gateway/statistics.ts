interface Received {
  framesDecoded: number;
  bytesReceived: number;
  /** In ms. */
  timestamp: number;
}

type Report = RTCStats & { kind?: string } & Received;

async function readReports(pc: RTCPeerConnection): Promise<Report[]> {
  return Array.from((await pc.getStats()).values()) as Report[];
}

const isOfVideo =
  (wanted: string) =>
  ({ type, kind }: Report) =>
    type === wanted && kind === 'video';

/** Statistics of the received video; undefined before it starts. */
export const readVideo = async (pc: RTCPeerConnection): Promise<Received | undefined> =>
  (await readReports(pc)).find(isOfVideo('inbound-rtp'));

/**
 * A value that changes as long as video gets through. For received video it is the number of decoded frames, for sent
 * video the time of the receiver's last report.
 */
export async function readProgress(pc: RTCPeerConnection): Promise<number | undefined> {
  const reports = await readReports(pc);
  return reports.find(isOfVideo('inbound-rtp'))?.framesDecoded || reports.find(isOfVideo('remote-inbound-rtp'))?.timestamp;
}
