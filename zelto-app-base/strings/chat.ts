// The app's first load brings the other tables along: these come with the chat.
export { messageLabels } from './tables/messageLabels';
export { muteSettingStrings } from './tables/muteSettingStrings';
