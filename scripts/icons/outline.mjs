import CanvasKitInit from 'canvaskit-wasm';
import { JSDOM } from 'jsdom';
import svgpath from 'svgpath';

const CanvasKit = await CanvasKitInit();
const { DOMParser } = new JSDOM().window;

function pathData(element) {
  const number = (name) => Number(element.getAttribute(name));
  const [cx, cy, r] = ['cx', 'cy', 'r'].map(number);
  const [x, y, width, height, corner] = ['x', 'y', 'width', 'height', 'rx'].map(number);
  const turn = `a${corner} ${corner} 0 0 1`;
  switch (element.localName) {
    case 'path':
      return element.getAttribute('d');
    case 'circle':
      return `M${cx - r} ${cy}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1 ${-2 * r} 0z`;
    case 'rect':
      return [
        `M${x + corner} ${y}H${x + width - corner}${turn} ${corner} ${corner}V${y + height - corner}`,
        `${turn} ${-corner} ${corner}H${x + corner}${turn} ${-corner} ${-corner}V${y + corner}`,
        `${turn} ${corner} ${-corner}z`,
      ].join('');
    default:
      throw new Error(`A glyph cannot hold <${element.localName}>`);
  }
}

/** The painted areas of an element, as `[colour, area]`: first its fill, then its line. */
function painting(element) {
  const painted = (name) => element.closest(`[${name}]`).getAttribute(name);
  const inside = CanvasKit.Path.MakeFromSVGString(pathData(element));
  const line = inside.makeStroked({
    width: Number(painted('stroke-width')),
    cap: CanvasKit.StrokeCap.Round,
    join: CanvasKit.StrokeJoin.Round,
  });
  return [
    [painted('fill'), inside],
    [painted('stroke'), line],
  ].filter(([colour]) => colour !== 'none');
}

const POINTS = {
  [CanvasKit.MOVE_VERB]: 1,
  [CanvasKit.LINE_VERB]: 1,
  [CanvasKit.QUAD_VERB]: 2,
  [CanvasKit.CONIC_VERB]: 2,
};

/**
 * The closed contours of a path. Each is a list of segments, and each segment a list of points. Conics are converted to
 * cubics.
 */
function contours(path) {
  const commands = path.toCmds();
  const found = [];
  let from;
  for (let i = 0; i < commands.length;) {
    const verb = commands[i++];
    if (verb === CanvasKit.CLOSE_VERB) continue;
    const points = [];
    for (let n = 0; n < POINTS[verb]; n++) points.push([commands[i++], commands[i++]]);
    if (verb === CanvasKit.MOVE_VERB) found.push([]);
    if (verb === CanvasKit.CONIC_VERB) {
      const weight = commands[i++];
      const [control, to] = points;
      const pull = (4 * weight) / (3 * (1 + weight));
      points.splice(0, 1, ...[from, to].map((end) => end.map((value, axis) => value + pull * (control[axis] - value))));
    }
    from = points.at(-1);
    found.at(-1).push(points);
  }
  return found;
}

const COMMANDS = ['', 'L', 'Q', 'C'];

function toData(contour) {
  return contour.map((points, i) => (i ? COMMANDS[points.length] : 'M') + points.flat().join(' ')).join('') + 'z';
}

function reversed(contour) {
  const points = contour.flat().reverse();
  const sizes = contour
    .slice(1)
    .map((segment) => segment.length)
    .reverse();
  const turned = [[points.shift()]];
  for (const size of sizes) turned.push(points.splice(0, size));
  return turned;
}

function isClockwise(contour) {
  const points = contour.flat();
  return points.reduce((sum, [x, y], i) => sum + points.at(i - 1)[0] * y - x * points.at(i - 1)[1], 0) > 0;
}

/**
 * Fonts use the winding number for filling. So a contour inside an odd number of others, which is a hole, must have the
 * opposite direction. CanvasKit's `makeAsWinding` fills some of the holes.
 */
function wound(all) {
  const areas = all.map((contour) => CanvasKit.Path.MakeFromSVGString(toData(contour)));
  return all.map((contour, i) => {
    const [x, y] = contour[0][0];
    const isHole = areas.filter((area, other) => other !== i && area.contains(x, y)).length % 2 === 1;
    return isClockwise(contour) === isHole ? reversed(contour) : contour;
  });
}

/**
 * The outline of a drawing as a single filled path. Black areas are added and white areas removed, so the glyph looks
 * like the drawing on white paper.
 */
export function outline(svg) {
  const root = new DOMParser().parseFromString(svg, 'image/svg+xml').documentElement;
  const [, , width] = root.getAttribute('viewBox').split(' ').map(Number);
  let glyph = new CanvasKit.PathBuilder().detach();
  for (const element of root.getElementsByTagName('*')) {
    if (element.localName === 'g') continue;
    for (const [colour, area] of painting(element)) {
      const operation = colour === '#fff' ? CanvasKit.PathOp.Difference : CanvasKit.PathOp.Union;
      glyph = CanvasKit.Path.MakeFromOp(glyph, area, operation);
    }
  }
  const path = svgpath(wound(contours(glyph)).map(toData).join(''))
    .rel()
    .round(0)
    .toString();
  return { path, width };
}
