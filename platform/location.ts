export interface Position {
  /** In degrees. */
  coords: { latitude: number; longitude: number };
  /** When the position was determined, in ms since the epoch. */
  timestamp: number;
}

/** The phone's current position. The browser asks for the permission itself, and only while the page is open. */
export function position(): Promise<Position> {
  return new Promise((resolve, reject) => {
    if (navigator.geolocation) navigator.geolocation.getCurrentPosition(resolve, reject);
    else reject(new Error('This phone finds no position'));
  });
}
