import type { ReactElement, ReactNode } from 'react';
import { View } from 'react-native';
import { pageStyles } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import type { BeginnerVillageBundle } from './beginnerVillageApi';
import { useBeginnerVillageBundle } from './beginnerVillageQueries';

type BeginnerVillagePageProps = {
  title: string;
  /** Empty where the content's own top bar has one. */
  subtitle?: '';
  /** Texts beside a spinner, or a skeleton. */
  waiting: { title: string } | ReactElement;
  /** What is being drawn outlives a failed refresh; elsewhere it covers what may be another release by now. */
  keepsContent?: boolean;
  /** Stays above everything, and needs no release. Without it the content brings its own top bar. */
  header?: ReactElement;
  children: (bundle: BeginnerVillageBundle) => ReactNode;
};

/** Every page of the village begins with what is published now. */
export function BeginnerVillagePage({
  title,
  subtitle,
  waiting,
  keepsContent,
  header,
  children,
}: BeginnerVillagePageProps) {
  const bundle = useBeginnerVillageBundle();
  return (
    <View style={pageStyles.page}>
      {header}
      <QueryContent
        query={bundle}
        topBar={(isWaiting) =>
          !header && <TopBar title={title} subtitle={isWaiting ? subtitle : undefined} />
        }
        waiting={waiting}
        failureCoversContent={!keepsContent}
        failure={{ title: '暂无数据', retryLabel: '重新加载' }}
      >
        {children}
      </QueryContent>
    </View>
  );
}
