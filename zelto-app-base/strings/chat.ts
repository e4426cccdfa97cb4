// The app's first load brings the other tables along: these come with the chat.
export { messageStatusStrings } from './tables/messageStatusStrings';
export { muteSettingStrings } from './tables/muteSettingStrings';
