import { StyleSheet, View } from 'react-native';

import { useAppLocalSearchParams } from '@/platform/router';
import { colors } from '@/ui/designTokens';
import { TopBar } from '@/ui/TopBar';
import { PhraseDetailContent } from './PhraseDetailContent';

export function PhraseDetailScreen() {
  const { phraseStableKey } = useAppLocalSearchParams();
  return (
    <View style={styles.screen}>
      <TopBar variant="dark" title="短语详情" />
      <PhraseDetailContent
        phraseStableKey={typeof phraseStableKey === 'string' ? phraseStableKey.trim() : ''}
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: colors.cream } });
