import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Text } from 'react-native';
import {
  appRouter,
  AppStack,
  AppTabs,
  useAppLocalSearchParams,
  useAppRouter,
  useRepeatedPushGuard,
  type AppRouter,
} from './router';

let router: AppRouter;

function openAt(initialUrl: string) {
  const routes = ['(tabs)/index', '(tabs)/practice', '(tabs)/profile', 'article', 'my-vocab'];
  renderRouter(
    {
      _layout: function Layout() {
        router = useAppRouter();
        useRepeatedPushGuard();
        return <AppStack />;
      },
      '(tabs)/_layout': () => <AppTabs backBehavior="history" />,
      ...Object.fromEntries(routes.map((route) => [route, () => <Text>{route}</Text>])),
    },
    { initialUrl },
  );
}

const visit = (...steps: (() => void)[]) => steps.forEach((step) => act(step));
const currentPath = () => (screen as unknown as { getPathname: () => string }).getPathname();

/** The screens that the back action leads through, the current one first. */
function listWayBack(): string[] {
  const paths = [currentPath()];
  while (router.canGoBack()) {
    act(router.back);
    paths.push(currentPath());
  }
  return paths;
}

test('replacing a screen by a tab goes back to the tabs, and never piles up a second set', () => {
  openAt('/');
  visit(
    () => router.push('/article'),
    () => router.push('/my-vocab'),
    () => router.replace({ pathname: '/profile', params: { from: 'my-vocab' } }),
  );
  expect(listWayBack()).toEqual(['/profile', '/']);
});

test('replacing a tab by a tab forgets only the replaced one', () => {
  openAt('/');
  visit(
    () => router.push('/practice'),
    () => router.replace('/profile'),
  );
  expect(listWayBack()).toEqual(['/profile', '/']);
});

test('a screen opened from outside, with nothing below it, is replaced as well', () => {
  openAt('/my-vocab');
  visit(() => router.replace('/profile'));
  expect(listWayBack()).toEqual(['/profile']);
});

test('going to sign in from an article leads back to the article', () => {
  openAt('/');
  visit(
    () => router.push('/article'),
    () => router.push('/profile'),
  );
  expect(listWayBack()).toEqual(['/profile', '/article', '/']);
});

test('two quick presses open a screen once; after going back it opens again', () => {
  openAt('/');
  const open = () => router.push('/article');
  visit(open, open);
  expect(listWayBack()).toEqual(['/article', '/']);
  visit(open);
  expect(listWayBack()).toEqual(['/article', '/']);
});

test('a parameter arrives as it was given, whatever it holds', () => {
  const Page = () => <Text>{JSON.stringify(useAppLocalSearchParams())}</Text>;
  renderRouter({ index: () => null, page: Page });
  const params = { key: 'grammar:custom:%E8%AF%8D', text: '100% слов' };
  visit(() => appRouter.push({ pathname: '/page', params }));
  expect(screen.getByText(JSON.stringify(params))).toBeTruthy();
});
