import { addZeltoLog } from 'zelto-app-base/log/log';
import type { StoreAction, ThunkAction } from 'zelto-app-base/store/types';

type Operation = (...values: never[]) => StoreAction | ThunkAction;

type OperationNames<Module> = { [Name in keyof Module]: Module[Name] extends Operation ? Name : never }[keyof Module];

type ResultOf<Run extends Operation> = ReturnType<Run> extends ThunkAction<infer Result> ? Result : ReturnType<Run>;

type LoadedOnCall<Run> = Run extends Operation
  ? (...values: Parameters<Run>) => ThunkAction<Promise<Awaited<ResultOf<Run>> | undefined>>
  : never;

/**
 * A feature whose scripts are loaded when one of its operations is first called. Gives those operations by their names.
 * Calls run in the order in which they are made, later than the code that follows them, also once the feature is there.
 * One whose feature can't be loaded does nothing, and the next one tries again.
 */
export function feature<Module extends object>(load: () => Promise<Module>) {
  let loading: Promise<Module | undefined> | undefined;

  function getModule(): Promise<Module | undefined> {
    loading ??= load().catch((failure: unknown) => {
      loading = undefined;
      addZeltoLog(`Feature not loaded: ${failure}`);
      return undefined;
    });
    return loading;
  }

  return <Name extends OperationNames<Module>>(name: Name): LoadedOnCall<Module[Name]> => {
    const call =
      (...values: never[]): ThunkAction<Promise<unknown>> =>
      async (dispatch) => {
        const module = await getModule();
        return module && dispatch((module[name] as Operation)(...values));
      };
    return call as unknown as LoadedOnCall<Module[Name]>;
  };
}
