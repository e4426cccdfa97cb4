export { Image, type ImageProps, type PictureSource } from './Image';
export { imageSize } from './imageSize';
export { ZoomImage, type ZoomImageProps } from './ZoomImage';
