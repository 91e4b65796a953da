export { redirectSystemPath } from '@/platform/systemPaths';
