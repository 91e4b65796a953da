export { PodcastDetailRoute as default } from '@/reading/podcasts/PodcastDetailExperience';
