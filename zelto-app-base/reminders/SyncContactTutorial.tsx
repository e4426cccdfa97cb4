/*
 * Fills `PermissionGuide` with the texts for contacts: three steps for iPhones and one hint for
 * other phones. It passes no pictures, so the space above the button stays empty.
 */
import { tutorials } from 'zelto-app-base/strings/app';
import { type GuideProps, PermissionGuide } from './PermissionGuide';

export function SyncContactTutorial({ onDismissModal }: GuideProps) {
  return (
    <PermissionGuide
      kind="contacts"
      title={tutorials.turnOnContactTutorial.title}
      message={tutorials.turnOnContactTutorial.message}
      steps={[
        { icon: 'icon-settings', text: tutorials.openSettings },
        { icon: 'icon-zelto', text: tutorials.selectZelto },
        { icon: 'icon-contacts', text: tutorials.toggleSyncContact },
      ]}
      hint={tutorials.turnOnSyncContactAndroid}
      label={tutorials.toggleSyncContact}
      onDismissModal={onDismissModal}
    />
  );
}
