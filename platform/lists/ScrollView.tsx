/*
 * Renders all children inside one scrolling div, within a clipping frame that also holds the
 * pull-to-refresh spinner. The div's ref is shared by usePullToRefresh and the imperative handle,
 * while useScroller supplies its style, scroll and touch handling. A vertical view adds a spacer
 * after the content, as high as the covered end from the context. The children see a covered end
 * of 0, so that views nested inside don't add that space again.
 */
import { useContext, useImperativeHandle, useRef } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { axisOf } from './axis';
import { CoveredEnd } from './coveredEnd';
import type { ScrollViewProps } from './types';
import { usePullToRefresh } from './usePullToRefresh';
import { useScroller } from './useScroller';

/** Scrolls its whole content. For many rows use `List`. */
export function ScrollView(props: ScrollViewProps) {
  const { horizontal = false, onContentSizeChange, children, ref } = props;
  const scroller = useRef<HTMLDivElement>(null);
  const scrolling = useScroller(props);
  const { spinner, frame } = usePullToRefresh(scroller, props);
  const coveredEnd = useContext(CoveredEnd);

  // The div is looked up through its ref at each call, so the direction is the only prop the
  // handle depends on.
  useImperativeHandle(ref, () => {
    const axis = axisOf(horizontal);
    // Sets one direction only: with `horizontal`, an offset of 120 becomes `left: 120` and the
    // vertical position stays.
    const scrollTo = (offset: number, animated = false) =>
      scroller.current?.scrollTo({ [horizontal ? 'left' : 'top']: offset, behavior: animated ? 'smooth' : 'auto' });
    return {
      scrollToOffset: ({ offset, animated }) => scrollTo(offset, animated),
      // The content length exceeds the largest possible offset, and the browser limits it: content
      // of 1000 in a view of 600 stops at 400.
      scrollToEnd: ({ animated } = {}) => scrollTo(scroller.current?.[axis.contentLength] ?? 0, animated),
    };
  }, [horizontal]);

  return (
    <View {...frame} testID={props.testID} style={[styles.frame, horizontal && styles.strip, props.style]}>
      <div ref={scroller} style={scrolling.style} onScroll={() => scrolling.onScroll(scroller.current!)} {...scrolling.touch}>
        <View
          onLayout={onContentSizeChange && (({ nativeEvent: { layout } }) => onContentSizeChange(layout.width, layout.height))}
          style={[styles.content, horizontal && styles.across, props.contentContainerStyle]}
        >
          <CoveredEnd value={0}>{children}</CoveredEnd>
        </View>
        {coveredEnd && !horizontal ? <div style={{ flex: 'none', height: coveredEnd }} /> : null}
      </div>
      {spinner}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexShrink: 1, minHeight: 0, overflow: 'hidden' },
  // uses the height of its content
  strip: { flexGrow: 0 },
  // parts that extend beyond the end, such as touch margins, don't add to the scroll length
  content: { flexShrink: 0, overflow: 'clip' } as unknown as ViewStyle,
  across: { flexDirection: 'row' },
});
