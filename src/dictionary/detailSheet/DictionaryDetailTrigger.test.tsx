import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';

import { createDetailRequests, type DetailView } from './detailRequests';
import { DictionaryDetailSheetContext } from './dictionaryDetailSheet';
import { DictionaryDetailTrigger } from './DictionaryDetailTrigger';

function renderTrigger(props: ComponentProps<typeof DictionaryDetailTrigger>) {
  const views: DetailView[] = [];
  const requests = createDetailRequests((view) => view && views.push(view));
  render(
    <DictionaryDetailSheetContext value={requests}>
      <DictionaryDetailTrigger {...props} />
    </DictionaryDetailSheetContext>,
  );
  return { views, requests, press: () => fireEvent.press(screen.getByRole('button')) };
}

test('a trigger opens its word once, and again after the learner has chosen nothing', () => {
  const onCloseDetail = jest.fn();
  const detailTargets = [{ q: 'железный' }, { q: 'дорога' }];
  const { views, requests, press } = renderTrigger({
    children: 'железная дорога',
    detailTargets,
    onCloseDetail,
  });
  press();
  press();
  expect(views).toHaveLength(1);
  requests.closeChoice();
  expect(onCloseDetail).toHaveBeenCalledTimes(1);
  press();
  expect(views).toHaveLength(2);
});

test.each([
  { props: { query: ' дом ', detailQuery: 'дома', children: 'домом' }, opened: 'дом' },
  { props: { detailQuery: 'дома', children: 'домом' }, opened: 'дома' },
  { props: { children: 'домом' }, opened: 'домом' },
  { props: { query: '', detailQuery: 'дома', children: 'домом' }, opened: undefined },
])('$props opens $opened', ({ props, opened }) => {
  const { views, press } = renderTrigger(props);
  press();
  expect(views.map(({ request }) => request.q)).toEqual(opened ? [opened] : []);
});
