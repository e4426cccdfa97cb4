/** For which outermost row the nearness of an edge has been told. */
export interface Edge {
  told?: string;
}

/** Tells once for the same outermost row, and again when the reader went away from the edge and came back. */
export function reachEdge(edge: Edge, isNear: boolean, key: string, tell: (() => void) | undefined) {
  if (!isNear) edge.told = undefined;
  else if (tell && edge.told !== key) {
    edge.told = key;
    tell();
  }
}
