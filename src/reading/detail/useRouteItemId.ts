import { useAppLocalSearchParams } from '@/platform/router';

/** What the page was opened for; empty when the address names nothing, or several things. */
export function useRouteItemId(): string {
  const { id } = useAppLocalSearchParams();
  return typeof id === 'string' ? id : '';
}
