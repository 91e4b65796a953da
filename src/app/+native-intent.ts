export { redirectSystemPath } from '@/platform/files/systemPaths';
