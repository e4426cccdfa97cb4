/*
 * Draws icons from several sets for the browser test and exposes the function that makes pictures
 * of them.
 */
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { AppIcon } from './AppIcon';
import { AntDesign, Ionicons, MaterialIcons } from './iconSets';
import { LogoIcon } from './LogoIcon';
import { ReminderIcon } from './ReminderIcon';

declare global {
  var drawPicture: typeof AppIcon.getImageSource;
}

// flex-start keeps each icon at its own width, where a column would otherwise stretch it. The test
// expects the widths in this order.
createRoot(globalThis.document.getElementById('root')!).render(
  <View style={{ alignItems: 'flex-start', padding: 20 }}>
    <AppIcon name="follow" size={20} />
    <AppIcon name="mention" size={20} color="orange" />
    <AppIcon name="more-vertical-outline" size={20} />
    <LogoIcon name="logo-text" size={72} color="teal" />
    <ReminderIcon name="notification-alerts" size={170} />
    <AntDesign name="closecircle" size={20} />
    <Ionicons name="people" size={20} />
    <MaterialIcons name="arrow-back" size={20} />
  </View>,
);

// The test calls it as a plain function, so getImageSource has to work without its icon set as
// this.
globalThis.drawPicture = AppIcon.getImageSource;
