import { useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

type Report = (isInView: boolean) => void;

const canObserve = typeof IntersectionObserver !== 'undefined';

/**
 * Views with the same margin share one observer. Returns a function that observes an element, which returns one that
 * stops it.
 */
function createWatch(margin: string) {
  const reports = new WeakMap<Element, Report>();
  let observer: IntersectionObserver | undefined;
  return (element: Element, report: Report): (() => void) => {
    observer ??= new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) reports.get(target)?.(isIntersecting);
      },
      { rootMargin: margin, scrollMargin: margin } as IntersectionObserverInit,
    );
    reports.set(element, report);
    observer.observe(element);
    return () => observer!.unobserve(element);
  };
}

const watch = createWatch('0px');
/** Includes views that are close to the screen, so that pictures are loaded before they scroll in. */
const watchNear = createWatch('100px');

function useWatch(view: RefObject<View | null>, observe: typeof watch): boolean {
  const [isInView, setInView] = useState(!canObserve);
  useLayoutEffect(() => (canObserve ? observe(view.current as unknown as Element, setInView) : undefined), [view, observe]);
  return isInView;
}

/** Whether any part of the view is scrolled into the page. It may still be covered by another screen. */
export const useOnScreen = (view: RefObject<View | null>): boolean => useWatch(view, watch);

interface WhileInViewProps {
  /** Must set the size, since the content may be missing. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * Has its content only while it is on screen: pictures load when they scroll in, and animations stop when they scroll
 * out.
 */
export function WhileInView({ style, children }: WhileInViewProps) {
  const view = useRef<View>(null);
  const isInView = useWatch(view, watchNear);
  return (
    <View ref={view} style={style}>
      {isInView ? children : null}
    </View>
  );
}
