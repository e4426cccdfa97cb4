import { iconSet } from 'platform/icons';
import font from './fonts/reminders.woff2?no-inline';
import glyphs from './fonts/reminders.json';

/** The step icons and phone pictures of the guides to notifications and contact sync. */
export const ReminderIcon = iconSet(glyphs, font);
