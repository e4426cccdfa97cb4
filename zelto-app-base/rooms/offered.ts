export { showRoomAdminOptions } from './management';
export * from './operations';
