import { useSelector } from 'react-redux';
import { FORM_HOME_PAGE, getForm } from 'zelto-app-base/forms/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Whether the user is on this card of the home screen. */
export const useFocused = (id: string): boolean =>
  useSelector((state: RootState) => getForm(FORM_HOME_PAGE, null, state).pageId === id);
