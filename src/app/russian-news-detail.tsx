export { RussianNewsDetailRoute as default } from '@/reading/detail/ArticleDetailExperience';
