import { notifyUnderConstruction } from 'zelto-app-base/alerts/alerts';
import { INVITATION_DETAILS, INVITATION_EDITOR } from 'zelto-app-base/model/screenNames';
import { type Done, pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';

/** People can't invite one another yet. */
export const openInvitationActivitySelector = notifyUnderConstruction;

export const openInvitationEditor = (): Done => showModalScreen(INVITATION_EDITOR);

export const openInvitationDetail = ({ id }: { id: string }): Done =>
  pushScreen({ componentName: INVITATION_DETAILS, passProps: { id } });
