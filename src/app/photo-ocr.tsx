export { PhotoOcrScreen as default } from '@/photo/ocr/PhotoOcrScreen';
