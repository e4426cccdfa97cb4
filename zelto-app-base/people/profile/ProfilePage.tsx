/*
 * Shows the profile form in a scrolling page and brings a part that opens into view. Two layout
 * callbacks record the height of the visible area and of the whole content. When the form reports
 * where an opened part lies, these two heights decide how far to scroll.
 */
import { createRef } from 'react';
import { View } from 'react-native';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Measured } from 'platform/layout';
import { ScrollView } from 'platform/lists';
import type { ScrollHandle } from 'platform/lists/types';
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ProfileForm } from './ProfileForm';

/** Lets the user edit their own profile. */
export class ProfilePage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.editProfile } } },
    },
  });

  /**
   * Both heights start at 0, so a part that opens before any layout finds nothing hidden and isn't
   * scrolled to.
   */
  _screenHeight = 0;
  _contentHeight = 0;
  private readonly scroller = createRef<ScrollHandle>();

  /** Scrolls to a part of the form that has opened. */
  _onComponentFocus = ({ y, height }: Measured): void => {
    // With a content of 1000 and a screen of 600, 400 is hidden, and a part at 500 with height 100
    // scrolls to 500 - 200 = 300.
    const hidden = this._contentHeight - this._screenHeight;
    if (hidden <= 0) return;
    // Must be tested before the end of the content: a part taller than the screen may also be the
    // last one, and scrolling to the end would then hide its beginning.
    if (height > this._screenHeight) this.scroller.current?.scrollToOffset({ offset: y, animated: true });
    else if (y + height >= this._contentHeight) this.scroller.current?.scrollToEnd({ animated: true });
    else this.scroller.current?.scrollToOffset({ offset: y - hidden / 2, animated: true });
  };

  override render() {
    return (
      <View
        style={FULL_FLEX_WHITE_BACKGROUND}
        onLayout={({ nativeEvent }) => {
          this._screenHeight = nativeEvent.layout.height;
        }}
      >
        <ScrollView
          ref={this.scroller}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="always"
          onContentSizeChange={(_width, height) => {
            this._contentHeight = height;
          }}
        >
          <ProfileForm onComponentFocus={this._onComponentFocus} />
        </ScrollView>
      </View>
    );
  }
}
