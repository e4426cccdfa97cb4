// A camera's metadata is a small TIFF file. Only the rotation of the picture is needed.

const ORIENTATION_TAG = 0x0112;

/** The EXIF orientation from 1 to 8; 1 is upright. */
export function readOrientation(notes: Uint8Array): number {
  const view = new DataView(notes.buffer, notes.byteOffset, notes.length);
  const isLittle = notes[0] === 0x49;
  try {
    const directory = view.getUint32(4, isLittle);
    for (let entry = 0; entry < view.getUint16(directory, isLittle); entry += 1) {
      const at = directory + 2 + 12 * entry;
      if (view.getUint16(at, isLittle) === ORIENTATION_TAG) return view.getUint16(at + 8, isLittle);
    }
  } catch {
    // incomplete metadata
  }
  return 1;
}

/** Metadata that contains only the rotation. Undefined for an upright picture. */
export function writeOrientation(orientation: number): Uint8Array<ArrayBuffer> | undefined {
  if (orientation < 2 || orientation > 8) return undefined;
  return new Uint8Array([0x4d, 0x4d, 0, 0x2a, 0, 0, 0, 8, 0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0]);
}
