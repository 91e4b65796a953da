import { render, screen } from '@testing-library/react-native';
import { createContext, use } from 'react';
import { Text } from 'react-native';

import { Layer, LayerHost } from './LayerHost';

const WordContext = createContext('');
const Word = () => <Text>{use(WordContext)}</Text>;

test('a layer sees the contexts of the place where it is written, also when only they change', () => {
  const layers = (
    <Layer kind="sheet">
      <Word />
      <Layer kind="dialog">
        <Word />
      </Layer>
    </Layer>
  );
  const drawPage = (word: string) => (
    <LayerHost>
      <WordContext value={word}>{layers}</WordContext>
    </LayerHost>
  );
  const { rerender } = render(drawPage('дом'));
  expect(screen.getAllByText('дом', { includeHiddenElements: true })).toHaveLength(2);

  rerender(drawPage('сад'));
  expect(screen.getAllByText('сад', { includeHiddenElements: true })).toHaveLength(2);
});
