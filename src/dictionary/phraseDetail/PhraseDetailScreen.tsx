import { View } from 'react-native';

import { useAppLocalSearchParams } from '@/platform/router';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { PhraseDetailContent } from './PhraseDetailContent';

export function PhraseDetailScreen() {
  const { phraseStableKey } = useAppLocalSearchParams();
  return (
    <View style={pageStyles.page}>
      <TopBar variant="dark" title="短语详情" />
      <PhraseDetailContent
        phraseStableKey={typeof phraseStableKey === 'string' ? phraseStableKey.trim() : ''}
      />
    </View>
  );
}
