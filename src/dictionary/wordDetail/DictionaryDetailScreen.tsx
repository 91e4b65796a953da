/*
 * Serves as the page around the word detail: it reads the route parameters, puts a title bar on
 * top and passes the values on.
 */
import { View } from 'react-native';

import { useAppLocalSearchParams } from '@/platform/router';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { DictionaryDetailContent } from './DictionaryDetailContent';

export function DictionaryDetailScreen() {
  const params = useAppLocalSearchParams();
  // Anything but a single string counts as missing, such as the array that a repeated parameter
  // gives.
  const read = (name: string) => {
    const value = params[name];
    return typeof value === 'string' ? value : undefined;
  };
  return (
    <View style={pageStyles.page}>
      <TopBar variant="dark" title="单词详情" />
      <DictionaryDetailContent
        params={{
          q: read('q'),
          lookupForm: read('lookupForm'),
          paradigmId: read('paradigmId'),
          partOfSpeech: read('partOfSpeech'),
          sourceFile: read('sourceFile'),
          wordStableKey: read('wordStableKey'),
        }}
      />
    </View>
  );
}
