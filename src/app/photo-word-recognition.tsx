export { PhotoWordRecognitionScreen as default } from '@/photo/ocr/PhotoWordRecognitionScreen';
