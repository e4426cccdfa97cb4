import { useDispatch } from 'react-redux';
import { GestureTutorialOverlay } from 'common-components/tutorials/GestureTutorialOverlay';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { Dispatch } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { changeTutorialState, TUT_SWIPE_CARD } from 'zelto-app-base/tutorials/state';

interface SwipeGuideProps {
  onNext(): void;
  onPrevious(): void;
}

/** Shows new readers that they can swipe between the cards. */
export function SwipeGuide(turns: SwipeGuideProps) {
  const dispatch = useDispatch<Dispatch>();
  return (
    <GestureTutorialOverlay
      {...turns}
      description={tutorials.swipeToOtherCards.content}
      delayToAppear={3 * TIME_SEC}
      pointerEvents="auto"
      onFinish={() => dispatch(changeTutorialState(TUT_SWIPE_CARD, true))}
    />
  );
}
