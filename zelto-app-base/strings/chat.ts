// The app's first load brings the other tables along: these come with the chat.
export { muteSettingStrings } from './tables/muteSettingStrings';
