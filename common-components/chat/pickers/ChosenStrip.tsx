/*
 * Lays its children out in a horizontal scroller inside a GrowingView, and renders no scroller
 * when there are none. Each reported content width is compared with the one before to decide
 * whether to scroll.
 */
import { useRef, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { GrowingView } from 'common-components/posts/GrowingView';
import { PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { ScrollView, type ScrollHandle } from 'platform/lists';

/** The selected items in a row above the list. Scrolls to the newest. */
export function ChosenStrip({ children }: { children: readonly ReactNode[] }) {
  const strip = useRef<ScrollHandle>(null);
  // The last reported width, 0 before the first layout. Nothing drawn depends on it, so a ref
  // avoids extra renders.
  const width = useRef(0);
  function onContentSizeChange(nextWidth: number) {
    // From 0 to 300 jumps to the end, 300 to 372 glides there, and 372 to 300 stays put.
    if (nextWidth > width.current) strip.current?.scrollToEnd({ animated: width.current > 0 });
    width.current = nextWidth;
  }
  return (
    <GrowingView>
      {children.length ? (
        <ScrollView
          ref={strip}
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="always"
          contentContainerStyle={styles.content}
          onContentSizeChange={onContentSizeChange}
        >
          {children}
        </ScrollView>
      ) : null}
    </GrowingView>
  );
}

const styles = StyleSheet.create({
  content: { gap: PADDING_H, paddingHorizontal: PADDING_H, paddingVertical: PADDING_V },
});
