/*
 * Renders a layout and two screens through the router to check that a screen's status bar style
 * leaves with its focus and returns with it, while the layout's own style stays mounted
 * throughout.
 */
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { StatusBar } from 'react-native';
import { appRouter, AppStack } from './router';
import { PlatformStatusBar } from './statusBar';

test('a dark screen keeps clock and battery white only while it is in front', () => {
  const Layout = () => (
    <>
      <PlatformStatusBar style="dark" />
      <AppStack />
    </>
  );
  const DarkScreen = () => <PlatformStatusBar style="light" />;
  renderRouter({ _layout: Layout, index: DarkScreen, plain: () => null }, { initialUrl: '/' });
  // The system heeds the one that was mounted last, wherever it stands.
  const listStyles = () => screen.UNSAFE_getAllByType(StatusBar).map(({ props }) => props.barStyle);

  expect(listStyles()).toEqual(['dark-content', 'light-content']);
  // The dark screen stays in the stack beneath, but without focus it renders no StatusBar.
  act(() => appRouter.push('/plain'));
  expect(listStyles()).toEqual(['dark-content']);
  act(() => appRouter.back());
  expect(listStyles()).toEqual(['dark-content', 'light-content']);
});
