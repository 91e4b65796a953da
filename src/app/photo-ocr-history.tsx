export { PhotoOcrHistoryScreen as default } from '@/photo/ocr/PhotoOcrHistoryScreen';
