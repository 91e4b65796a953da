import { resolveHomeHeroTitle } from './toolCatalogue';

test.each([
  { name: ' 小林 ', isSignedIn: true, title: '嗨，小林！' },
  { name: '  ', isSignedIn: true, title: '嗨，同学！' },
  { name: '小林', isSignedIn: false, title: '嗨，同学！' },
])('"$name", signed in: $isSignedIn, is greeted with $title', ({ name, isSignedIn, title }) => {
  expect(resolveHomeHeroTitle(name, isSignedIn)).toBe(title);
});
