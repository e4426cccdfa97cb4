const COLORS = ['#0E8C7B', '#D9632F', '#5B6BC0', '#B5487D', '#3D8B4F', '#A5742A', '#2F7FB5', '#8A5BB0', '#C24A4A'];

/** Always the same for the same id. */
const colorOf = (id: string) => COLORS[Buffer.from(id).reduce((sum, byte) => sum + byte, 0) % COLORS.length]!;

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${content}</svg>`;

/** Stands for a picture that nobody has set: the first letters of family and given name, or a plain head. */
export function initials(id: string, name = ''): string {
  const words = name.split(/\s+/).filter(Boolean);
  const letters = [...new Set([words[0], words.at(-1)])].map((word) => word?.codePointAt(0));
  const text = letters.map((letter) => (letter ? `&#${letter};` : '')).join('');
  const inside = text
    ? `<text x="100" y="103" fill="#fff" font-family="Roboto, system-ui, sans-serif" font-size="80" font-weight="500"
        text-anchor="middle" dominant-baseline="central" style="text-transform: uppercase">${text}</text>`
    : '<g fill="#fff" opacity=".85"><circle cx="100" cy="80" r="36"/><path d="M28 200a72 72 0 0 1 144 0z"/></g>';
  return svg(200, 200, `<rect width="200" height="200" fill="${colorOf(id)}"/>${inside}`);
}

/** Stands behind a conversation that has no picture of its own: pale hills. */
export const hills = (id: string) =>
  svg(
    360,
    640,
    `<rect width="360" height="640" fill="#F4F7F6"/>
    <g fill="${colorOf(id)}">
      <circle cx="270" cy="150" r="46" opacity=".1"/>
      <path opacity=".08" d="M0 430q70-90 150-50t210-70v330H0z"/>
      <path opacity=".1" d="M0 520q110-100 200-40t160-30v190H0z"/>
    </g>`,
  );

/** Stands for the first picture of a video: hills in the evening. */
export function videoStill(id: string, ratio = 16 / 9): string {
  const [width, height] = [640, Math.round(640 / ratio)];
  return svg(
    width,
    height,
    `<rect width="100%" height="100%" fill="${colorOf(id)}"/>
    <svg viewBox="0 0 360 200" preserveAspectRatio="xMidYMax slice">
      <circle cx="206" cy="74" r="18" fill="#fff" opacity=".5"/>
      <path opacity=".25" d="M0 130q90-60 170-20t190-50v140H0z"/>
      <path opacity=".35" d="M0 180q110-60 200-24t160-18v62H0z"/>
    </svg>`,
  );
}
