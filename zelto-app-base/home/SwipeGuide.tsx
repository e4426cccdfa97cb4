import { useEffect, useEffectEvent, useRef } from 'react';
import { useDispatch } from 'react-redux';
import { GestureTutorialOverlay } from 'common-components/tutorials/GestureTutorialOverlay';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { Dispatch } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { changeTutorialState, TUT_SWIPE_CARD } from 'zelto-app-base/tutorials/state';

interface SwipeGuideProps {
  /** Index of the card on screen. */
  index: number;
  onTurn(index: number, animated: boolean): void;
}

/** Shows new readers that they can swipe between the cards. */
export function SwipeGuide({ index, onTurn }: SwipeGuideProps) {
  const dispatch = useDispatch<Dispatch>();
  /** The card to return to. Undefined unless the guide has turned to the next one. */
  const start = useRef<number>(undefined);

  function showNext() {
    start.current = index;
    onTurn(index + 1, true);
  }
  function returnToStart(animated: boolean) {
    if (start.current !== undefined) onTurn(start.current, animated);
    start.current = undefined;
  }
  // if the reader opens another tab meanwhile, they find the same card again
  const leave = useEffectEvent(() => returnToStart(false));
  useEffect(() => () => leave(), []);

  return (
    <GestureTutorialOverlay
      onNext={showNext}
      onPrevious={() => returnToStart(true)}
      description={tutorials.swipeToOtherCards.content}
      delayToAppear={3 * TIME_SEC}
      pointerEvents="auto"
      onFinish={() => dispatch(changeTutorialState(TUT_SWIPE_CARD, true))}
    />
  );
}
