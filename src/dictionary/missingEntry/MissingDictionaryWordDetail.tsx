import { StyleSheet, Text, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { DictionaryLoadingState } from '../DictionaryLoadingState';
import type { DictionaryGenerationSource } from '../dictionaryRecords';
import { DictionaryDetailContent } from '../wordDetail/DictionaryDetailContent';
import { MissingEntryStatus } from './MissingEntryStatus';
import { type EntryGeneration, useEntryGeneration } from './useEntryGeneration';

type MissingDictionaryWordDetailProps = { query: string; source: DictionaryGenerationSource };

/** A word of a wordbook that the dictionary lacks. It can be read while its speech and explanation are still made. */
export function MissingDictionaryWordDetail({ query, source }: MissingDictionaryWordDetailProps) {
  const generation = useEntryGeneration('word', query, source);
  if (generation.stableKey) {
    return (
      <DictionaryDetailContent
        // Each attempt asks anew for the speech and the explanation that were missing.
        key={generation.attempt}
        scrollMode="sheet"
        params={{ q: query, wordStableKey: generation.stableKey }}
        banner={generation.isIncomplete && <IncompleteBanner {...generation} />}
      />
    );
  }
  return (
    <MissingEntryStatus
      generation={generation}
      accountWait={{ title: '正在读取账号', body: '请稍候。' }}
      signIn={{
        title: '登录后查看词条',
        body: '登录后可查看完整词条的基本释义、词性、重音和适用的语法信息。',
      }}
      failureTitle="基础词条加载失败"
      waiting={<DictionaryLoadingState />}
    />
  );
}

function IncompleteBanner({ isRetrying, retry }: EntryGeneration) {
  return (
    <View style={styles.banner}>
      <Text style={styles.text}>发音或词典解释暂未加载完成，基础词条仍可正常查看。</Text>
      <AppButton
        size="compact"
        tone="secondary"
        label="重试未完成内容"
        loadingLabel="正在重试"
        loading={isRetrying}
        onPress={retry}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    gap: spacing.group,
    padding: spacing.card,
    borderRadius: radii.card,
    backgroundColor: colors.goldLightest,
  },
  text: { ...typography.label, color: colors.espresso },
});
