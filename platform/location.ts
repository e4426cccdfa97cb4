export interface Position {
  /** In degrees. */
  coords: { latitude: number; longitude: number };
  /** When it was found, in ms since the epoch. */
  timestamp: number;
}

/** Where the phone is now. The browser asks the user for the permission by itself, and only while the page is in use. */
export function position(): Promise<Position> {
  return new Promise((resolve, reject) => {
    if (navigator.geolocation) navigator.geolocation.getCurrentPosition(resolve, reject);
    else reject(new Error('This phone finds no position'));
  });
}
