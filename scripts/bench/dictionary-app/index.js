import { registerRootComponent } from 'expo';
import { Text } from 'react-native';
import database from '@assets/dictionary/mobile-dictionary-ru.db';
import {
  importDictionaryDatabaseFromAssetAsync,
  openDictionaryIndexDatabase,
} from '@/platform/storage/dictionaryDatabase';
import { measureLookUps } from '../measureLookUps';

globalThis.measureInstalledDictionary = async () => {
  await importDictionaryDatabaseFromAssetAsync('bench.db', { assetId: database, forceOverwrite: true });
  return measureLookUps(await openDictionaryIndexDatabase('bench.db'));
};

registerRootComponent(() => <Text>ready</Text>);
