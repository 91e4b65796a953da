import { View } from 'react-native';
import { readRouteText, useAppLocalSearchParams } from '@/platform/router';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { ExternalDictionaryFrame, ExternalDictionaryNotice } from './ExternalDictionaryFrame';
import { externalDictionarySources } from './externalDictionarySources';

export function ExternalDictionaryScreen() {
  const params = useAppLocalSearchParams();
  const query = readRouteText(params.q).normalize('NFC').trim();
  const id = readRouteText(params.source);
  const source = id === 'qianyix' || id === 'bkrs' ? externalDictionarySources[id] : undefined;

  return (
    <View style={pageStyles.page}>
      <TopBar title={source?.title ?? '外部词典'} variant="dark" />
      {source && query ? (
        <ExternalDictionaryFrame fill title={source.title} url={source.buildUrl(query)} />
      ) : (
        <ExternalDictionaryNotice text="缺少有效的查询词或词典来源。" />
      )}
    </View>
  );
}
