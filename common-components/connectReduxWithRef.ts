import { type Connect, connect } from 'react-redux';
import type { RootState } from 'zelto-app-base/store/types';

type Connector = (mapState?: unknown, mapDispatch?: unknown, mergeProps?: unknown, options?: object) => unknown;

const connectWithRef: Connector = (mapState, mapDispatch, mergeProps, options) =>
  (connect as Connector)(mapState, mapDispatch, mergeProps, { ...options, forwardRef: true });

/** Like `connect`, but a ref gives access to the inner component and its methods. */
export const connectReduxWithRef = connectWithRef as Connect<RootState>;
