import { openUserPage } from 'zelto-app-base/people/openers';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';

/** What the screen below takes to be in front again once a sheet has gone, in ms. */
const RETURN_TIME = 100;

/** Closes a sheet and then opens somebody's page over what it lay on. */
export function leaveForUserPage(componentId: string, id: string): void {
  const open = () => store.dispatch(openUserPage({ id }));
  dismissModal(componentId, undefined, () => setTimeout(open, RETURN_TIME));
}
