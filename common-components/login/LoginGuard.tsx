import { useLayoutEffect, useRef, useState, type ReactNode, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { FILL_FULL } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { nameWithin } from 'platform/touch';
import { isLogin } from 'zelto-app-base/session/selectors';
import { commonLabels } from 'zelto-app-base/strings/common';
import { offerLogin } from './offerLogin';

interface LoginGuardProps {
  /** Disables the control without offering to sign in. */
  disabled?: boolean;
  containerRef?: Ref<View>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Wraps a control that only signed-in users may use. For guests a press offers to sign in. */
export function LoginGuard({ disabled = false, containerRef, style, children }: LoginGuardProps) {
  const isSignedIn = useSelector(isLogin);
  const startLogin = useOperation('startLogin');
  const control = useRef<View>(null);
  const [name, setName] = useState('');
  useLayoutEffect(() => setName(nameWithin(control.current)), [children, isSignedIn]);

  if (isSignedIn && !style && !containerRef) return children;
  return (
    <View style={style} ref={containerRef}>
      <View ref={control} style={styles.control} {...{ inert: !isSignedIn }}>
        {children}
      </View>
      {isSignedIn ? null : (
        <Touchable
          accessibilityLabel={name ? `${name}, ${commonLabels.login}` : commonLabels.login}
          style={FILL_FULL}
          activeOpacity={1}
          onPress={disabled ? undefined : () => offerLogin(startLogin)}
        />
      )}
    </View>
  );
}

// adds no box to the layout, and hides the control from keyboards and screen readers
const styles = StyleSheet.create({ control: { display: 'contents' } });
