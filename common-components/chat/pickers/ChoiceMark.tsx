import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { ACCENT, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';

/** Begins the rows of which several can be chosen. */
export function ChoiceMark({ isChosen }: { isChosen: boolean }) {
  return (
    <MaterialCommunityIcons
      name={isChosen ? 'check-circle' : 'checkbox-blank-circle-outline'}
      size={24}
      color={isChosen ? ACCENT : TEXT_BLACK_HINT_DISABLE}
    />
  );
}
