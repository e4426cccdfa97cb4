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

const isOfVideo = (wanted: string) => ({ type, kind }: Report) => type === wanted && kind === 'video';

/** What has arrived of the picture so far; nothing before the first of it. */
export const readVideo = async (pc: RTCPeerConnection): Promise<Received | undefined> =>
  (await readReports(pc)).find(isOfVideo('inbound-rtp'));

/**
 * A number that changes for as long as pictures get through: how many were shown or, where they are sent, when the other side
 * last told what it had received.
 */
export async function readProgress(pc: RTCPeerConnection): Promise<number | undefined> {
  const reports = await readReports(pc);
  return reports.find(isOfVideo('inbound-rtp'))?.framesDecoded || reports.find(isOfVideo('remote-inbound-rtp'))?.timestamp;
}
