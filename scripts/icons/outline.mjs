import CanvasKitInit from 'canvaskit-wasm';
import { JSDOM } from 'jsdom';
import svgpath from 'svgpath';

const CanvasKit = await CanvasKitInit();
const { DOMParser } = new JSDOM().window;

function ellipse(cx, cy, rx, ry) {
  return `M${cx - rx} ${cy}a${rx} ${ry} 0 1 1 ${2 * rx} 0a${rx} ${ry} 0 1 1 ${-2 * rx} 0z`;
}

function rectangle(x, y, width, height, r) {
  if (!r) return `M${x} ${y}h${width}v${height}h${-width}z`;
  const [across, down] = [width - 2 * r, height - 2 * r];
  return (
    `M${x + r} ${y}h${across}a${r} ${r} 0 0 1 ${r} ${r}v${down}a${r} ${r} 0 0 1 ${-r} ${r}` +
    `h${-across}a${r} ${r} 0 0 1 ${-r} ${-r}v${-down}a${r} ${r} 0 0 1 ${r} ${-r}z`
  );
}

function pathData(element) {
  const number = (name) => Number(element.getAttribute(name) ?? 0);
  switch (element.localName) {
    case 'path':
      return element.getAttribute('d');
    case 'circle':
      return ellipse(number('cx'), number('cy'), number('r'), number('r'));
    case 'ellipse':
      return ellipse(number('cx'), number('cy'), number('rx'), number('ry'));
    case 'rect':
      return rectangle(number('x'), number('y'), number('width'), number('height'), number('rx'));
    default:
      throw new Error(`a glyph cannot hold <${element.localName}>`);
  }
}

/** The value that an element has or inherits. */
function painted(element, name) {
  const holder = element.closest(`[${name}]`);
  return holder?.getAttribute(name);
}

function shapes(element) {
  const path = CanvasKit.Path.MakeFromSVGString(
    svgpath(pathData(element)).transform(element.getAttribute('transform') ?? '').toString(),
  );
  const painting = [];
  const fill = painted(element, 'fill');
  const stroke = painted(element, 'stroke');
  if (fill !== 'none') painting.push([fill, path]);
  if (stroke !== 'none') {
    const width = Number(painted(element, 'stroke-width'));
    const line = path.makeStroked({
      width,
      cap: CanvasKit.StrokeCap.Round,
      join: CanvasKit.StrokeJoin.Round,
    });
    painting.push([stroke, line]);
  }
  return painting;
}

const POINTS = { [CanvasKit.MOVE_VERB]: 1, [CanvasKit.LINE_VERB]: 1, [CanvasKit.QUAD_VERB]: 2, [CanvasKit.CONIC_VERB]: 2 };

/** The closed contours of a path, each a list of `[verb, ...points]`, with conics as the cubics next to them. */
function contours(path) {
  const commands = path.toCmds();
  const found = [];
  let from;
  for (let i = 0; i < commands.length; ) {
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
 * Fonts fill by winding number, so a contour inside an odd number of others, a hole, has to turn the other way.
 * CanvasKit's own `makeAsWinding` fills some holes that hold another shape.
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
 * The outline of a drawing as one filled path. Black paint adds to the glyph and white paint cuts out of it, so that a
 * drawing looks on white paper as its glyph will.
 */
export function outline(svg) {
  const root = new DOMParser().parseFromString(svg, 'image/svg+xml').documentElement;
  const [, , width] = root.getAttribute('viewBox').split(' ').map(Number);
  let glyph = new CanvasKit.PathBuilder().detach();
  for (const element of root.getElementsByTagName('*')) {
    if (element.localName === 'g') continue;
    for (const [paint, shape] of shapes(element)) {
      const operation = paint === '#fff' ? CanvasKit.PathOp.Difference : CanvasKit.PathOp.Union;
      glyph = CanvasKit.Path.MakeFromOp(glyph, shape, operation);
    }
  }
  const path = svgpath(wound(contours(glyph)).map(toData).join('')).rel().round(0).toString();
  return { path, width };
}
