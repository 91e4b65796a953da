import { fireEvent, render, screen, userEvent } from '@testing-library/react-native';
import { useState } from 'react';

import { CatalogFilterPanel } from './CatalogFilterPanel';

beforeEach(() => jest.useFakeTimers());

const onSearchSubmit = jest.fn();
const onFilterPress = jest.fn();

function Catalogue({ keyword = '' }: { keyword?: string }) {
  const [text, setText] = useState(keyword);
  return (
    <CatalogFilterPanel
      collapseToSearchButton
      collapsedTitle="阅读"
      placeholder="搜索文章关键词"
      searchValue={text}
      onSearchValueChange={setText}
      onSearchSubmit={() => onSearchSubmit(text)}
      filterGroups={[{ key: 'level', label: '难度', options: [{ key: 'a1', label: 'A1' }] }]}
      collapsibleFilterGroups
      onFilterPress={onFilterPress}
    />
  );
}

const findMagnifier = (name: string) => screen.getByRole('button', { name });

test('the field opens, submits its text, and folds once it is left empty', async () => {
  const learner = userEvent.setup();
  render(<Catalogue />);
  expect(screen.queryByLabelText('搜索文章关键词')).toBeNull();

  await learner.press(findMagnifier('展开搜索'));
  await learner.type(screen.getByLabelText('搜索文章关键词'), 'Москва');
  await learner.press(findMagnifier('搜索'));
  expect(onSearchSubmit.mock.calls).toEqual([['Москва']]);

  // Clearing ends with leaving the field.
  await learner.clear(screen.getByLabelText('搜索文章关键词'));
  expect(findMagnifier('展开搜索')).toBeOnTheScreen();
});

test('a screen that comes back with a keyword shows it', () => {
  render(<Catalogue keyword="Москва" />);
  expect(screen.getByDisplayValue('Москва')).toBeOnTheScreen();
  expect(screen.queryByRole('heading', { name: '阅读' })).toBeNull();
});

test('a tag reports its own key and that of its group', () => {
  render(<Catalogue />);
  fireEvent.press(screen.getByRole('button', { name: '展开标签筛选' }));
  fireEvent.press(screen.getByRole('button', { name: 'A1' }));
  expect(onFilterPress).toHaveBeenCalledWith('a1', 'level');
});
