/** `told` is the key of the first or last row for which `reachEdge` has already called back. */
export interface Edge {
  told?: string;
}

/** Calls `tell` once for each first or last row, and again if the reader leaves the edge and returns. */
export function reachEdge(edge: Edge, isNear: boolean, key: string, tell: (() => void) | undefined) {
  if (!isNear) edge.told = undefined;
  else if (tell && edge.told !== key) {
    edge.told = key;
    tell();
  }
}
