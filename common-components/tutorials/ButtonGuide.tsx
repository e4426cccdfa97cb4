import { useRef } from 'react';
import { FeatureHighlight, type FeatureHighlightProps } from 'platform/kit';
import { commonLabels } from 'zelto-app-base/strings/common';

interface ButtonGuideProps extends Pick<FeatureHighlightProps, 'visible' | 'target' | 'title' | 'message'> {
  /** Called after the user has read it. */
  onFinish(): void;
}

/** Explains a button once. */
export function ButtonGuide({ onFinish, ...guide }: ButtonGuideProps) {
  const hasTapped = useRef(false);
  return (
    <FeatureHighlight
      {...guide}
      confirmLabel={commonLabels.gotIt}
      onConfirm={onFinish}
      onBackgroundPress={() => {
        // the first tap may have been meant for something else
        if (hasTapped.current) onFinish();
        hasTapped.current = true;
      }}
    />
  );
}
