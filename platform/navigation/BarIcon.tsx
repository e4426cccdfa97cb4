import type { ImageSource } from 'platform/icons';

const STANDARD_SIZE = 24;

/** The picture of an icon, in its own colours or in the given one. */
export function BarIcon({ source, color }: { source: ImageSource; color?: string }) {
  if (source.asText) return source.asText(color);
  const { uri, width = STANDARD_SIZE, height = STANDARD_SIZE } = source;
  if (!color) return <img src={uri} alt="" width={width} height={height} />;
  const mask = `url("${uri}") center / contain no-repeat`;
  return <div style={{ width, height, backgroundColor: color, mask, WebkitMask: mask }} />;
}
