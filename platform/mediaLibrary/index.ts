export { detectFaces } from './faces';
export { newest, type LibraryItem } from './library';
export { openCamera, openCropper, openGallery, PickFailure, type GalleryOptions } from './picker';
export { savePhoto } from './savePhoto';
