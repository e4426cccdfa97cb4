// The live video operations that are called before live video is loaded.
import './phone';

export { closeOwnCamAndOverlays } from './closing';
export { closeCamStream } from './lifecycle';
export { catchUpOnStreams, getChatCamList, getChatcamInfo } from './operations';
export { acceptLivecamPartyRequest, answerChatcamRequest } from './privacy/answers';
export * from './privacy/operations';
export * from './privacy/requests';
export {
  changeLocalCamera,
  preparePublishStream,
  publishStream,
  setPublishStreamAudio,
  updateChatcamMetaData,
} from './publishing/operations';
export { leaveStream, retryStream, watchStream } from './watching/keeper';
export { setSubcriptionStreamAudio } from './watching/sound';
