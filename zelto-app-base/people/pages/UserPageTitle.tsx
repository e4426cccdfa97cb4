/*
 * Reads a person's name from the store for the top bar, and draws nothing until there is one.
 */
import { useSelector } from 'react-redux';
import { useMissingProfile } from 'common-components/people/useMissingProfile';
import { toInlineText } from 'zelto-app-base/model/text';
import { TextTitle } from 'zelto-app-base/navigation/TextTitle';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** The name of the page's owner. */
export function UserPageTitle({ id }: { id: string }) {
  const name = useSelector((state: RootState) => selectContacts(state)?.get(id)?.name);
  // Has to run before the return, as it is needed most while the name is absent.
  useMissingProfile(id);
  return name ? <TextTitle text={toInlineText(name)} /> : null;
}
