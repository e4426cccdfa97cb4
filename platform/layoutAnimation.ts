import { isMotionReduced } from 'platform/system/screen';

const TIMING: KeyframeAnimationOptions = { duration: 300, easing: 'ease-in-out' };
/** Later changes don't belong to the call, in ms. */
const LONGEST_WAIT = 100;

interface Place {
  left: number;
  top: number;
}

/** The position in the element's offset parent, without the effect of running animations. */
function placeOf({ offsetLeft, offsetTop, offsetParent }: HTMLElement): Place {
  const { scrollLeft = 0, scrollTop = 0 } = offsetParent ?? {};
  return { left: offsetLeft - scrollLeft, top: offsetTop - scrollTop };
}

const shift = (from: Place, to: Place): Place => ({ left: from.left - to.left, top: from.top - to.top });
const NONE: Place = { left: 0, top: 0 };

/** Finds all elements in view, parents first. Screens below another one are inert. */
function findPlaces(element: Element, places = new Map<HTMLElement, Place>()): Map<HTMLElement, Place> {
  if (!(element instanceof HTMLElement) || element.inert) return places;
  const { width, height, top, bottom, left, right } = element.getBoundingClientRect();
  const isInView = bottom > 0 && top < innerHeight && right > 0 && left < innerWidth;
  // children may extend beyond an element without a size
  if (width && height && !isInView) return places;
  places.set(element, placeOf(element));
  for (const child of element.children) findPlaces(child, places);
  return places;
}

function isScroller(element: HTMLElement | null): boolean {
  if (!element || (element.scrollHeight <= element.clientHeight && element.scrollWidth <= element.clientWidth)) return false;
  return /auto|scroll/.test(getComputedStyle(element).overflow);
}

/** Moves each element from its previous position to the current one. */
function animateMoves(places: Map<HTMLElement, Place>): void {
  const moves = new Map<Element | null, Place>();
  const passedOn = new Map<Element | null, Place>();
  const gliding: [HTMLElement, Place][] = [];
  for (const [element, before] of places) {
    if (!element.isConnected) continue;
    const { parentElement, offsetParent } = element;
    const own = shift(before, placeOf(element));
    moves.set(element, own);
    // other elements move together with their parent
    const moved = parentElement === offsetParent ? own : shift(own, moves.get(parentElement) ?? NONE);
    const more = passedOn.get(parentElement) ?? NONE;
    const move = { left: moved.left + more.left, top: moved.top + more.top };
    if (!move.left && !move.top) continue;
    // moving the whole content of a scroll view would make it longer, so move its children
    if (isScroller(parentElement)) passedOn.set(element, move);
    else gliding.push([element, move]);
  }
  for (const [element, { left, top }] of gliding) {
    // an element that is still moving continues from its current position
    element.animate({ translate: [`${left}px ${top}px`, '0 0'] }, { ...TIMING, composite: 'add' });
  }
}

/** Runs in the current frame, after lists have measured their new rows and all positions are final. */
function afterLayout(run: () => void): void {
  const observer = new ResizeObserver(() => {
    observer.disconnect();
    run();
  });
  observer.observe(document.body);
}

let end: (() => void) | undefined;

/** Stores all positions, and animates elements from there after the next change. */
export function animate(): void {
  if (end || document.hidden || isMotionReduced() || !document.body.animate) return;
  const places = findPlaces(document.body);
  const added = new Set<Node>();
  let frame = 0;
  const play = () => {
    end?.();
    animateMoves(places);
    for (const node of added) {
      const isFirst = node instanceof HTMLElement && !added.has(node.parentNode!);
      if (isFirst && node.isConnected) node.animate({ opacity: [0, 1] }, TIMING);
    }
  };
  const changes = new MutationObserver((records) => {
    for (const { addedNodes } of records) for (const node of addedNodes) added.add(node);
    frame ||= requestAnimationFrame(() => afterLayout(play));
  });
  const timer = setTimeout(() => frame || end?.(), LONGEST_WAIT);
  end = () => {
    end = undefined;
    clearTimeout(timer);
    changes.disconnect();
  };
  changes.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
}
