export { PhotoOcrResultScreen as default } from '@/photo/ocr/PhotoOcrResultScreen';
