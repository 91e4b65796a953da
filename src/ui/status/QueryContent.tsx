import { isValidElement, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { PageStatus, type PageStatusProps } from './PageStatus';
import { RetryButton } from './RetryButton';
import { useServerSilence } from './useServerSilence';
import { withholdInput } from '../layers/withholdInput';

/** What is asked of a query: `useQuery` and `useInfiniteQuery` give it. */
export type ContentQuery<Data> = {
  data: Data | undefined;
  error: Error | null;
  isFetching: boolean;
  refetch: () => unknown;
};

type StatusTexts = Pick<PageStatusProps, 'title' | 'body' | 'icon'>;
/** `action` takes the place of the retry button. */
type FailureTexts = StatusTexts & Pick<PageStatusProps, 'action'> & { retryLabel?: string };

export type QueryContentProps<Data> = {
  query: ContentQuery<Data>;
  children: (data: Data) => ReactNode;
  /** Texts beside a spinner, or a skeleton. */
  waiting?: StatusTexts | ReactElement;
  failure?: FailureTexts | ((error: Error) => FailureTexts);
  /** A failed refresh takes the place of what is there, which may be wrong by now. */
  failureHidesContent?: boolean;
  /** The same for what fills a page, where the learner has a place to lose: afterwards it is as it was. */
  failureCoversContent?: boolean;
  tone?: PageStatusProps['tone'];
  /**
   * The way back of a page whose content brings its own: stands above whatever is said in the content's place. While
   * the content is on its way, it is asked for a bar in which the title stands as it will with the content.
   */
  topBar?: ReactNode | ((isWaiting: boolean) => ReactNode);
};

/**
 * Decides what a page shows: what is there, then the failure, then the server's silence, then the wait.
 * A query that isn't asked yet waits, as for the session; a page that has nothing to ask says so before.
 */
export function QueryContent<Data>({
  query: { data, error, isFetching, refetch },
  children,
  waiting = { title: '正在加载', body: '请稍候，正在加载内容。' },
  failure = { title: '加载失败', body: '请检查网络后重试。' },
  failureHidesContent = false,
  failureCoversContent = false,
  tone,
  topBar,
}: QueryContentProps<Data>) {
  const serverSilence = useServerSilence();

  function renderAbsence() {
    if (error) {
      const { retryLabel, ...texts } = typeof failure === 'function' ? failure(error) : failure;
      const retry = <RetryButton label={retryLabel} tone={tone} isBusy={isFetching} onPress={refetch} />;
      return <PageStatus tone={tone} action={retry} {...texts} />;
    }
    if (!isValidElement(waiting)) return <PageStatus isLoading tone={tone} {...waiting} />;
    return serverSilence ? <PageStatus tone={tone} {...serverSilence} /> : waiting;
  }

  const renderInItsPlace = () => (
    <>
      {typeof topBar === 'function' ? topBar(!error && !serverSilence) : topBar}
      {renderAbsence()}
    </>
  );

  if (data === undefined || (error && failureHidesContent)) return renderInItsPlace();
  if (!failureCoversContent) return children(data);
  return (
    <View style={styles.room}>
      <View {...withholdInput(error !== null)} style={[styles.room, error && styles.covered]}>
        {children(data)}
      </View>
      {error && <View style={StyleSheet.absoluteFill}>{renderInItsPlace()}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  // Still laid out, or a list would forget how far it was scrolled.
  covered: { opacity: 0, pointerEvents: 'none' },
});
