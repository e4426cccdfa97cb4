/*
 * Fills `PermissionGuide` with the texts for notifications and, as its children, three pictures of
 * banner styles. The guide decides by the phone whether steps and pictures or the hint appear.
 */
import { ReminderIcon } from 'common-components/icons/ReminderIcon';
import { TEXT_WHITE_PRIMARY } from 'common-components/theme/colors';
import { sentences, tutorials } from 'zelto-app-base/strings/app';
import { type GuideProps, PermissionGuide } from './PermissionGuide';

/** Pictures of the banner styles in the phone's settings. */
const PICTURES = ['notification-none', 'notification-banners', 'notification-alerts'] as const;

/**
 * The last step has no icon because the pictures below illustrate it. The names in `PICTURES`
 * serve as React keys, so each may occur only once.
 */
export function TurnOnNotificationGuide({ onDismissModal }: GuideProps) {
  return (
    <PermissionGuide
      kind="notification"
      title={tutorials.turnOnNotificationTutorial.title}
      message={tutorials.turnOnNotificationTutorial.message}
      steps={[
        { icon: 'icon-settings', text: tutorials.openSettings },
        { icon: 'icon-zelto', text: tutorials.selectZelto },
        { icon: 'icon-notification', text: tutorials.openNotificationCenter },
        { text: tutorials.selectBanners },
      ]}
      hint={tutorials.turnOnNotificationAndroid}
      label={sentences.turnOnNotifications}
      onDismissModal={onDismissModal}
    >
      {PICTURES.map((name) => (
        <ReminderIcon key={name} name={name} size={170} color={TEXT_WHITE_PRIMARY} />
      ))}
    </PermissionGuide>
  );
}
