import { useAppRouter } from '@/platform/router';

/** One step back, or home from a page that was opened by its address and has nothing behind it. */
export function useGoBack(): () => void {
  const router = useAppRouter();
  return () => (router.canGoBack() ? router.back() : router.replace('/'));
}
