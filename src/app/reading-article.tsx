export { ReadingArticleDetailRoute as default } from '@/reading/detail/ArticleDetailExperience';
