/*
 * Hosts the post editor as a modal and decides how it may be left. The close button and the back
 * press share onBackPress, which asks for confirmation only if the draft has content. Whichever
 * way the screen goes, the store is flushed when it is destroyed.
 */
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { zeltoIconMap } from 'zelto-app-base/navigation/iconMap';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { showExitEditorConfirmation } from './openers';
import { hasContent } from './state';
import { StatusEditor } from './StatusEditor';

const CLOSE_BUTTON_ID = 'StatusEditorPage.Close';

interface StatusEditorPageProps {
  /**
   * Passed on unchanged. It decides whether an emptied draft still belongs to the post it was
   * opened for.
   */
  isEditing: boolean;
}

/** The post editor. The draft is kept until it is posted or discarded. */
export class StatusEditorPage extends BaseScreen<StatusEditorPageProps> {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'FeedEditorTitle' } },
      rightButtons: [{ id: CLOSE_BUTTON_ID, icon: zeltoIconMap.close, accessibilityLabel: commonLabels.close }],
    },
  });

  /**
   * Fits the way this screen is closed, by dismissModal and not by pop.
   */
  override isModal(): boolean {
    return true;
  }

  override onBackPress(): boolean {
    const { componentId } = this.props;
    // Read from the store at the moment of the press, since this class doesn't subscribe to the
    // draft.
    if (hasContent(store.getState().feedEditorState)) void store.dispatch(showExitEditorConfirmation(componentId));
    else dismissModal(componentId);
    // Reports the press as handled in both cases, so the default back action doesn't close the
    // screen behind the confirmation.
    return true;
  }

  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === CLOSE_BUTTON_ID) this.onBackPress();
  }

  override onDestroy(): void {
    flushReduxStore();
  }

  override render() {
    const { componentId, isEditing } = this.props;
    // The appearance is read while rendering, so a change reaches the editor with the next render
    // of this screen.
    return <StatusEditor componentId={componentId} isEditing={isEditing} isInFront={this.isAppeared()} />;
  }
}
