/*
 * Shows the reminder page as a modal. Through `onComponentDidMount`, the caller learns that the
 * page was really opened.
 */
import { REMINDER_PAGE } from 'zelto-app-base/model/screenNames';
import type { ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { showModalScreen } from 'zelto-app-base/navigation/presentation';
import type { ReminderProps } from './ReminderPage';

export const openReminderScreen = (props: ReminderProps & Pick<ScreenProps, 'onComponentDidMount'>) =>
  showModalScreen(REMINDER_PAGE, REMINDER_PAGE, { ...props });
