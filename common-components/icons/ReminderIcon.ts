import { iconSet } from 'platform/icons';
import font from './fonts/reminders.woff2?no-inline';
import glyphs from './fonts/reminders.json';

/** Icons and phone pictures for the guides about notifications and contacts. */
export const ReminderIcon = iconSet(glyphs, font);
