import { useRef } from 'react';
import { FeatureHighlight, type FeatureHighlightProps } from 'platform/kit';
import { commonLabels } from 'zelto-app-base/strings/common';

interface ButtonGuideProps extends Pick<FeatureHighlightProps, 'visible' | 'target' | 'title' | 'message'> {
  /** The user has read it. */
  onFinish(): void;
}

/** Tells once what a button is for. */
export function ButtonGuide({ onFinish, ...guide }: ButtonGuideProps) {
  const hasTapped = useRef(false);
  return (
    <FeatureHighlight
      {...guide}
      confirmLabel={commonLabels.gotIt}
      onConfirm={onFinish}
      onBackgroundPress={() => {
        // the first tap may not have been meant for it
        if (hasTapped.current) onFinish();
        hasTapped.current = true;
      }}
    />
  );
}
