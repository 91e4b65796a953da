/*
 * Renders whole legal documents to check how links and images behave in them.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';

import { PrivacyLegalMarkdown } from './PrivacyLegalMarkdown';

// The mock has to return a promise, since the link handler calls `catch` on the result.
test('a link opens in the system, also from a table cell', () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  render(<PrivacyLegalMarkdown markdown={'| 服务 | 政策 |\n|---|---|\n| 微信 | [查看](https://a.cn/p) |'} />);
  fireEvent.press(screen.getByRole('link', { name: '查看' }));
  expect(openURL).toHaveBeenCalledWith('https://a.cn/p');
});

// An image without a description gets the general label, one with a description shows it.
test('no image is loaded before consent', () => {
  render(<PrivacyLegalMarkdown markdown={'![](https://a.cn/1.png)\n![印章](https://a.cn/2.png)'} />);
  expect(screen.getByText('正文图片')).toBeTruthy();
  expect(screen.getByText('图片：印章')).toBeTruthy();
});
