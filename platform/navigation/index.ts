import type { Subscription } from 'platform/subscription';
import type { NavigationModule } from './types';

export type * from './options';
export type * from './types';

export declare const Navigation: NavigationModule;
export declare function onBack(handler: () => boolean): Subscription;
export declare function start(root: HTMLElement): void;
