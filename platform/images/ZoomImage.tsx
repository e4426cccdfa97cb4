/*
 * Shows a picture that fingers can zoom and move, and that a double tap enlarges or resets. The
 * state of the gesture lives in a closure outside React, which writes the transform directly to
 * the content's style, so moving a finger renders nothing. Touch handlers and double taps both
 * compute a new zoom from the current one, limit it to the box and then show it. An effect starts
 * this after mounting, and starts it afresh for another URL or other limits.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TapArea } from 'platform/touch';
import { Image, type ImageProps } from './Image';
import { fitInto, keepInside, UNZOOMED, zoomTo, type Point, type Zoom } from './zoom';

export interface ZoomImageProps extends Omit<ImageProps, 'resizeMode'> {
  minimumZoomScale?: number;
  maximumZoomScale?: number;
  onTap?(): void;
}

/**
 * Needs at least one touch, since an empty list would give 0 / 0.
 */
const middleOf = (touches: readonly Touch[]): Point => ({
  x: touches.reduce((sum, { clientX }) => sum + clientX, 0) / touches.length,
  y: touches.reduce((sum, { clientY }) => sum + clientY, 0) / touches.length,
});

/**
 * Only the ratio of two results matters. A single finger gives 1 before and after, which leaves
 * the scale as it is.
 */
const spreadOf = ([first, second]: readonly Touch[]) =>
  first && second ? Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY) : 1;

/**
 * Handles touches: two fingers zoom the content, and one finger moves it once it is zoomed in. Otherwise, a single
 * finger swipes the pages around the picture.
 */
function followFingers(box: HTMLElement, content: HTMLElement, least: number, most: number) {
  let zoom: Zoom = UNZOOMED;
  // The touches at the previous event. They are replaced whenever a finger is added or lifted, so
  // that a move compares the same number of fingers.
  let before: readonly Touch[] = [];

  // Sliding is for jumps such as a double tap; while fingers move, a transition would make the
  // content lag behind. At normal size the browser may still pan, but once enlarged it leaves all
  // touches to the handlers.
  function show(next: Zoom, slides: boolean) {
    zoom = next;
    content.style.transition = slides ? 'transform 0.2s' : '';
    content.style.transform = `translate(${next.x}px, ${next.y}px) scale(${next.scale})`;
    box.style.touchAction = next.scale > 1 ? 'none' : 'pan-x pan-y';
  }
  // Converts a point of the window to one relative to the middle of the box, around which CSS
  // scales by default. In a box 400 wide at the left edge, x = 300 becomes 100.
  function fromMiddle({ x, y }: Point): Point {
    const { left, top, width, height } = box.getBoundingClientRect();
    return { x: x - left - width / 2, y: y - top - height / 2 };
  }
  function measure() {
    const size = { width: box.clientWidth, height: box.clientHeight };
    const { naturalWidth: width, naturalHeight: height } = content.querySelector('img') ?? {};
    // Until the picture has loaded, its natural size is missing or 0, and the box's size is used
    // instead.
    return { size, picture: width && height ? fitInto(size, { width, height }) : size };
  }
  function inside(next: Zoom): Zoom {
    const { size, picture } = measure();
    return keepInside(next, size, picture);
  }
  /** A very long picture is readable only at the full width of its box. */
  function mostNow(): number {
    const { size, picture } = measure();
    // A picture that is 50 wide in a box of 400 may be enlarged 8 times, even if the given maximum
    // is 3.
    return Math.max(most, size.width / picture.width);
  }

  const end = new AbortController();
  // The browser ignores preventDefault in passive listeners, so these must not be passive. The
  // shared signal removes all four at once.
  const options = { signal: end.signal, passive: false };
  const start = (event: TouchEvent) => {
    before = Array.from(event.touches);
    if (zoom.scale > 1) event.stopPropagation();
  };
  const move = (event: TouchEvent) => {
    const now = Array.from(event.touches);
    // Leaves the move to the browser and to the listeners around the box. A second finger fires
    // touchstart first, so the outdated touches are never used.
    if (now.length === 1 && zoom.scale <= 1) return;
    if (event.cancelable) event.preventDefault();
    event.stopPropagation();
    // Fingers that spread from 100 to 150 pixels turn a scale of 2 into 3. Only the upper limit
    // applies here; a scale that is too small is corrected when the last finger is lifted.
    const scale = Math.min(mostNow(), (zoom.scale * spreadOf(now)) / spreadOf(before));
    const next = zoomTo(zoom, scale, fromMiddle(middleOf(before)), fromMiddle(middleOf(now)));
    show(inside(next), false);
    before = now;
  };
  const lift = (event: TouchEvent) => {
    // Contains the fingers that are still down, so after a pinch the remaining one goes on moving
    // the picture without a jump.
    before = Array.from(event.touches);
    if (!before.length && zoom.scale < least) show({ ...UNZOOMED, scale: least }, true);
  };
  box.addEventListener('touchstart', start, options);
  box.addEventListener('touchmove', move, options);
  box.addEventListener('touchend', lift, options);
  box.addEventListener('touchcancel', lift, options);
  // Also clears the transform that a previous run has left on the same element.
  show({ ...UNZOOMED, scale: least }, false);

  return {
    end: () => end.abort(),
    /** On a double tap: zooms in fully at that point, or back out. */
    toggle(at: Point) {
      const next = zoom.scale > least ? { ...UNZOOMED, scale: least } : zoomTo(zoom, mostNow(), fromMiddle(at));
      show(inside(next), true);
    },
  };
}

/** A complete picture that the user can zoom. */
export function ZoomImage(props: ZoomImageProps) {
  const { minimumZoomScale = 1, maximumZoomScale = 3, onTap, style, ...image } = props;
  const box = useRef<View>(null);
  const content = useRef<View>(null);
  const fingers = useRef<ReturnType<typeof followFingers>>(undefined);
  const { uri } = props.source ?? {};
  // The URL is a dependency so that the next picture doesn't inherit the zoom of the last one.
  useEffect(() => {
    const elements = [box.current, content.current] as unknown as [HTMLElement, HTMLElement];
    fingers.current = followFingers(...elements, minimumZoomScale, maximumZoomScale);
    return () => fingers.current?.end();
  }, [uri, minimumZoomScale, maximumZoomScale]);

  return (
    <View ref={box} style={[styles.box, style as StyleProp<ViewStyle>]}>
      <TapArea onTap={onTap} onDoubleTap={(at) => fingers.current?.toggle(at)} style={StyleSheet.absoluteFill}>
        <View ref={content} style={StyleSheet.absoluteFill}>
          <Image {...image} resizeMode="contain" style={StyleSheet.absoluteFill} />
        </View>
      </TapArea>
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
