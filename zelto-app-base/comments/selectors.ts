import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectThreads = (state: State) => state?.threadState.threads ?? null;
export const selectCommentInfos = (state: State) => state?.commentInfoState.commentInfos ?? null;
