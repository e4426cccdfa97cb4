/*
 * Turns the audience of a post into a small icon with a spoken label. The known audiences are kept
 * in a table built once at import, and drawing is a lookup in it, with the editor's choice scope
 * handled ahead of the table. A value without an entry draws nothing.
 */
import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome } from 'common-components/icons/iconSets';
import { PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { lookUp } from 'zelto-app-base/model/lookUp';
import {
  SCOPE_EDITOR_CHOICE,
  VISIBILITY_CONNECT,
  VISIBILITY_FOLLOWER,
  VISIBILITY_FRIEND,
  VISIBILITY_MUTUAL_FRIEND,
  VISIBILITY_PRIVATE,
  VISIBILITY_PUBLIC,
} from 'zelto-app-base/model/posts';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';

interface Audience {
  icon: ReactNode;
  /**
   * A function, so that the text is read on each render. A plain string would be fixed at import
   * and miss a later change of language.
   */
  label(): string;
}

const LOOK = { size: 12, color: TEXT_BLACK_SECONDARY };

const EDITOR_CHOICE: Audience = {
  icon: <AppIcon name="star" size={12} color={PRIMARY_DARK} />,
  label: () => spokenLabels.editorChoice,
};
/**
 * Shared by two visibilities each, which therefore look the same to the reader.
 */
const FOLLOWERS: Audience = { icon: <FontAwesome name="rss" {...LOOK} />, label: () => commonLabels.followers };
const FRIENDS: Audience = { icon: <FontAwesome name="user" {...LOOK} />, label: () => commonLabels.friends };

const AUDIENCES: Partial<Record<string, Audience>> = {
  [VISIBILITY_PUBLIC]: { icon: <AppIcon name="earth" {...LOOK} />, label: () => spokenLabels.everybody },
  [VISIBILITY_FOLLOWER]: FOLLOWERS,
  [VISIBILITY_CONNECT]: FOLLOWERS,
  [VISIBILITY_MUTUAL_FRIEND]: FRIENDS,
  [VISIBILITY_FRIEND]: FRIENDS,
  [VISIBILITY_PRIVATE]: { icon: <FontAwesome name="lock" {...LOOK} />, label: () => spokenLabels.onlyMe },
};

interface VisibilityIconProps {
  scope?: string;
  visibility?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows who can see a post. */
export function VisibilityIcon({ scope, visibility, style }: VisibilityIconProps) {
  // The scope wins: a public post that is an editor's choice shows the star, not the earth.
  const audience = scope === SCOPE_EDITOR_CHOICE ? EDITOR_CHOICE : lookUp(AUDIENCES, visibility);
  if (!audience) return null;
  return (
    <View role="img" aria-label={audience.label()} style={style}>
      {audience.icon}
    </View>
  );
}
