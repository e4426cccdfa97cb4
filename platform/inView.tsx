import { useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

type Report = (isInView: boolean) => void;

const canObserve = typeof IntersectionObserver !== 'undefined';

/** One observer serves all views that ask the same. Gives a function that observes one, which gives back how to end it. */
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
/** What is as close as this counts too, so that pictures are there when they scroll in. */
const watchNear = createWatch('100px');

function useWatch(view: RefObject<View | null>, observe: typeof watch): boolean {
  const [isInView, setInView] = useState(!canObserve);
  useLayoutEffect(
    () => (canObserve ? observe(view.current as unknown as Element, setInView) : undefined),
    [view, observe],
  );
  return isInView;
}

/** Whether any of a view is on the page and not scrolled away. A screen that covers it doesn't count. */
export const useOnScreen = (view: RefObject<View | null>): boolean => useWatch(view, watch);

interface WhileInViewProps {
  /** The size has to be known without the content. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Has its content only while it is on screen: pictures are loaded when they come, and moving ones end when they go. */
export function WhileInView({ style, children }: WhileInViewProps) {
  const view = useRef<View>(null);
  const isInView = useWatch(view, watchNear);
  return (
    <View ref={view} style={style}>
      {isInView ? children : null}
    </View>
  );
}
