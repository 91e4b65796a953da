import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';

import { createDetailRequests } from './detailRequests';
import { type DictionaryDetailRequest, DictionaryDetailSheetContext } from './dictionaryDetailSheet';
import { DictionaryDetailTrigger } from './DictionaryDetailTrigger';

function renderTrigger(props: ComponentProps<typeof DictionaryDetailTrigger>) {
  const shown: DictionaryDetailRequest[] = [];
  const requests = createDetailRequests(({ entry, choice }) => {
    const request = (choice ?? entry)?.request;
    if (request) shown.push(request);
  });
  render(
    <DictionaryDetailSheetContext value={requests}>
      <DictionaryDetailTrigger {...props} />
    </DictionaryDetailSheetContext>,
  );
  return { shown, requests, press: () => fireEvent.press(screen.getByRole('button')) };
}

test('a trigger opens its word once, and again after the learner has chosen nothing', () => {
  const onCloseDetail = jest.fn();
  const detailTargets = [{ q: 'железный' }, { q: 'дорога' }];
  const { shown, requests, press } = renderTrigger({
    children: 'железная дорога',
    detailTargets,
    onCloseDetail,
  });
  press();
  press();
  expect(shown).toHaveLength(1);
  requests.closeChoice();
  expect(onCloseDetail).toHaveBeenCalledTimes(1);
  press();
  expect(shown).toHaveLength(2);
});

test.each([
  { props: { query: ' дом ', detailQuery: 'дома', children: 'домом' }, opened: 'дом' },
  { props: { detailQuery: 'дома', children: 'домом' }, opened: 'дома' },
  { props: { children: 'домом' }, opened: 'домом' },
  { props: { query: '', detailQuery: 'дома', children: 'домом' }, opened: undefined },
])('$props opens $opened', ({ props, opened }) => {
  const { shown, press } = renderTrigger(props);
  press();
  expect(shown.map(({ q }) => q)).toEqual(opened ? [opened] : []);
});
