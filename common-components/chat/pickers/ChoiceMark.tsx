import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { ACCENT, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';

const SIZE = 24;

/** Reserves the space of the check mark in a simplified row. */
export const WITHOUT_MARK = { paddingLeft: 2 * MARGIN_H_MEDIUM + SIZE };

/** Check mark at the start of rows that can be selected. */
export function ChoiceMark({ isChosen }: { isChosen: boolean }) {
  return (
    <MaterialCommunityIcons
      name={isChosen ? 'check-circle' : 'checkbox-blank-circle-outline'}
      size={SIZE}
      color={isChosen ? ACCENT : TEXT_BLACK_HINT_DISABLE}
    />
  );
}
