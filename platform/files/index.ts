// Code that runs at the start imports `disk` directly, otherwise everything here would be loaded before the first
// screen.
export { cachesFolder } from 'platform/device';
export { exportVideo, onExportProgress, resizeImage, type ExportedVideo, type ResizeOptions } from './convert';
export {
  deleteFile,
  downloadsFolder,
  fileExists,
  getFileSize,
  isOnDisk,
  listFiles,
  moveFile,
  readFile,
  writeFile,
  type FileEntry,
} from './disk';
export { sha1 } from './sha1';
export {
  download,
  openBlob,
  temporaryPath,
  uploadRequest,
  type DownloadOptions,
  type OpenFile,
  type UploadRequest,
} from './transfer';
