export { TranslationScreen as default } from '@/photo/translation/TranslationScreen';
