import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

/** How far outside the view something counts as being in it, so that pictures are there when they scroll in. */
const MARGIN = '100px';

const reports = new WeakMap<Element, (isInView: boolean) => void>();
let observer: IntersectionObserver | undefined;

/** One observer serves them all. Gives back how to end it. */
function observe(element: Element, report: (isInView: boolean) => void): () => void {
  observer ??= new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting } of entries) reports.get(target)?.(isIntersecting);
    },
    { rootMargin: MARGIN, scrollMargin: MARGIN } as IntersectionObserverInit,
  );
  reports.set(element, report);
  observer.observe(element);
  return () => observer!.unobserve(element);
}

interface WhileInViewProps {
  /** The size has to be known without the content. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Has its content only while it is on screen: pictures are loaded when they come, and moving ones end when they go. */
export function WhileInView({ style, children }: WhileInViewProps) {
  const view = useRef<View>(null);
  const [isInView, setInView] = useState(typeof IntersectionObserver === 'undefined');
  useLayoutEffect(
    () => (typeof IntersectionObserver === 'undefined' ? undefined : observe(view.current as unknown as Element, setInView)),
    [],
  );
  return (
    <View ref={view} style={style}>
      {isInView ? children : null}
    </View>
  );
}
