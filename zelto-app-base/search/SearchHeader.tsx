/*
 * Draws the search field of the top bar in two forms: an input, or a pill that shows the text and
 * opens the search screen when pressed. Submitting a text adds it to the history and opens the
 * results for the current scope. The scope lives in a ref, because it is read only on a press or
 * submit and needs no new render. A screen doesn't render its header itself, so it reaches that
 * ref through a module-level map keyed by `searchId`.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { AntDesign } from 'common-components/icons/iconSets';
import { INPUT_BACKGROUND, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { motion } from 'common-components/theme/motion';
import { NO_OUTLINE, ONE_LINE_TEXT, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isBlank } from 'zelto-app-base/model/text';
import type { Dispatch } from 'zelto-app-base/store/types';
import { hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { spokenNames } from 'zelto-app-base/strings/spoken';
import { addSearchHistory } from './history/state';
import { openSearch, openSearchResult, type SearchScope } from './openers';

interface SearchHeaderProps {
  /** Whether the text can be edited. Otherwise a press opens the search screen. */
  editable?: boolean;
  /**
   * Only the initial content of the input, which is uncontrolled: a later change of this prop
   * doesn't replace what the user has typed.
   */
  searchText?: string;
  /** Whether the screen has a back button. */
  backButtonVisible?: boolean;
  /** Initial value; later changed with `setScope`. */
  scope?: SearchScope;
  /** Id that connects the screen with its header. */
  searchId?: string;
}

interface SearchHeaderHandle {
  setScope(scope: SearchScope): void;
}

/**
 * Holds mounted headers only; the effect in SearchHeader adds and removes them.
 */
const headers = new Map<string, SearchHeaderHandle>();

/**
 * Null if no header with this id is mounted, for example before its effect has run, so callers
 * must allow for that.
 */
export const getSearchHeaderRef = (searchId?: string): SearchHeaderHandle | null => headers.get(searchId ?? '') ?? null;

/** On iPhones the field appears after the screen has opened, because it would disturb the animation. */
const FIELD_DELAY = DeviceInfo.isIos ? 600 : 0;

interface FieldProps extends Pick<SearchHeaderProps, 'searchText'> {
  onSubmit(text: string): void;
}

function Field({ searchText = '', onSubmit }: FieldProps) {
  const field = useRef<TextInput>(null);
  // Ready at once where the delay is 0. With a delay of 600 the plain text stands in first, and
  // the input mounts 600 ms later and then takes the focus through `autoFocus`.
  const [isReady, setReady] = useState(!FIELD_DELAY);
  // Tracks only whether there is any text, for the clear button; the text itself stays in the
  // native input.
  const [isEmpty, setEmpty] = useState(!searchText);
  useEffect(() => {
    const timer = setTimeout(setReady, FIELD_DELAY, true);
    // Stops the timer if the header closes before the delay is over.
    return () => clearTimeout(timer);
  }, []);
  if (!isReady) return <ShownText text={searchText} />;

  // Sets the empty state itself and doesn't depend on the input reporting the change.
  function clear() {
    field.current?.clear();
    field.current?.focus();
    setEmpty(true);
  }
  return (
    <>
      <TextInput
        {...TEXT_INPUT_DEFAULT_PROPS}
        ref={field}
        autoFocus
        accessibilityLabel={hints.searchOnAppHint}
        defaultValue={searchText}
        returnKeyType="search"
        style={[styles.text, styles.field]}
        onChangeText={(text) => setEmpty(!text)}
        onSubmitEditing={({ nativeEvent: { text } }) => onSubmit(text)}
      />
      {DeviceInfo.isIos && !isEmpty ? (
        <Touchable accessibilityLabel={commonLabels.delete} hitSlop={14} onPress={clear}>
          <AntDesign name="closecircle" size={16} color={TEXT_BLACK_SECONDARY} />
        </Touchable>
      ) : null}
    </>
  );
}

function ShownText({ text }: { text?: string }) {
  return (
    <Text numberOfLines={1} style={[styles.text, ONE_LINE_TEXT]}>
      {text}
    </Text>
  );
}

/** Search field in the top bar of the search screens. */
export function SearchHeader({ editable = true, searchText, backButtonVisible = false, searchId, ...props }: SearchHeaderProps) {
  const dispatch = useDispatch<Dispatch>();
  const scope = useRef(props.scope ?? 'user');
  useEffect(() => {
    if (!searchId) return undefined;
    const header: SearchHeaderHandle = {
      setScope(next) {
        scope.current = next;
      },
    };
    headers.set(searchId, header);
    return () => {
      // Another header may have registered under the same id in the meantime. The comparison keeps
      // the cleanup of the old one from removing the new one.
      if (headers.get(searchId) === header) headers.delete(searchId);
    };
  }, [searchId]);

  function search(text: string) {
    if (isBlank(text)) return;
    // The time in milliseconds becomes the id of the entry. It goes to the results as well, so
    // that opening a person there can replace this text.
    const id = String(Date.now());
    dispatch(addSearchHistory({ type: 'search', id, payload: { text } }));
    dispatch(openSearchResult({ searchText: text, searchHistoryId: id, initTab: scope.current }));
  }
  // Hands over the text and the scope, so the user edits the current search and a new submit
  // returns to the same scope.
  function changeText() {
    const shown = { animated: true, popGesture: true, backButtonVisible: true };
    dispatch(openSearch({ ...shown, searchText, scope: scope.current }));
  }

  const glyph = <AppIcon name="search" size={18} color={TEXT_BLACK_SECONDARY} />;
  if (!editable) {
    return (
      <View role="heading" aria-level={1}>
        <Touchable style={styles.pill} onPress={changeText}>
          {glyph}
          <ShownText text={searchText} />
        </Touchable>
      </View>
    );
  }
  return (
    <View
      role="heading"
      aria-level={1}
      aria-label={spokenNames.pages.search}
      style={[styles.pill, DeviceInfo.isIos && !backButtonVisible && styles.growing]}
    >
      {glyph}
      <Field searchText={searchText} onSubmit={search} />
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    height: 36,
    paddingHorizontal: 12,
    borderRadius: 32,
    backgroundColor: INPUT_BACKGROUND,
  },
  growing: { alignSelf: 'flex-end', ...motion({ from: { width: 32 }, to: { width: '100%' } }, 300) },
  text: { flex: 1, minWidth: 0, fontSize: 18, color: TEXT_BLACK_PRIMARY },
  // the surrounding box already has a border
  field: { height: '100%', ...NO_OUTLINE },
});
