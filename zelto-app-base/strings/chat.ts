// Texts for chats, loaded together with them. The other tables are part of the app's first load.
export { messageLabels } from './tables/messageLabels';
export { muteSettingStrings } from './tables/muteSettingStrings';
