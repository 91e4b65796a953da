import { waitFor } from '@testing-library/react-native';
import { openRoute, routeNames } from '../../test/openRoute';
import { openAudio } from '../../test/phone';

test.each(routeNames)('/%s opens as on a phone', async (name) => {
  const { texts, complaints } = await openRoute(name);

  expect(complaints).toEqual([]);
  expect(texts).not.toBe('');
  expect(texts).not.toMatch(/OUTSIDE OF TEXT|应用暂时无法继续运行|没有找到这个页面/);
  await waitFor(() => expect(openAudio.size).toBe(0));
});
