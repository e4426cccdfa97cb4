/*
 * Creates the thunks that lead to the invitation screens: the editor opens as a modal, and the
 * details are pushed with an id. Choosing an activity just dispatches the under-construction
 * notice.
 */
import { notifyUnderConstruction } from 'zelto-app-base/alerts/alerts';
import { INVITATION_DETAILS, INVITATION_EDITOR } from 'zelto-app-base/model/screenNames';
import { pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** People can't invite one another yet. */
export const openInvitationActivitySelector = (): ThunkAction<void> => notifyUnderConstruction;

export const openInvitationEditor = (): ThunkAction<boolean> => showModalScreen(INVITATION_EDITOR);

/**
 * Hands over the id alone, so other fields of a passed object don't reach the screen.
 */
export const openInvitationDetail = ({ id }: { id: string }): ThunkAction<boolean> =>
  pushScreen({ componentName: INVITATION_DETAILS, passProps: { id } });
