/*
 * Builds the actions that open the learn-more modal and the log page; nothing opens until the
 * result is dispatched.
 */
import { logEvent } from 'platform/events';
import { EVENT_LOG_OPEN_LEARN_MORE } from 'zelto-app-base/model/analytics';
import { LEARN_MORE_MODAL, LOG_PAGE } from 'zelto-app-base/model/screenNames';
import { PLAIN_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { showModalScreen } from 'zelto-app-base/navigation/presentation';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { LearnMoreProps } from './LearnMoreModal';

/** Shows the terms if no purpose is given. */
export function openLearnMore({ purpose, readTimeInSeconds }: LearnMoreProps = {}): ThunkAction<boolean> {
  return (dispatch) => {
    // Without a purpose the modal still opens, but no event is logged.
    if (purpose) logEvent(EVENT_LOG_OPEN_LEARN_MORE, { purpose });
    return dispatch(showModalScreen(LEARN_MORE_MODAL, LEARN_MORE_MODAL, { purpose, readTimeInSeconds }, PLAIN_MODAL_OPTIONS));
  };
}

/**
 * The log page gets no props, hence `undefined` before the options.
 */
export const openLogScreen = () => showModalScreen(LOG_PAGE, LOG_PAGE, undefined, PLAIN_MODAL_OPTIONS);
