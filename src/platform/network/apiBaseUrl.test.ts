import { getMobileApiBaseUrl } from './apiBaseUrl';

test.each([
  {
    name: 'the build setting wins',
    settings: { apiBaseUrl: 'https://api.test/api/v1/' },
    constants: { linkingUri: 'exp://192.168.1.5:8081' },
    url: 'https://api.test/api/v1/',
  },
  {
    name: 'a development server is found behind scheme, user, port and path',
    constants: { expoConfig: { hostUri: 'exp://anna@192.168.1.5:8081/--/home' } },
    url: 'http://192.168.1.5:3000/api/v1',
  },
  {
    name: 'a phone can’t reach a server that names itself localhost, so the next name counts',
    constants: {
      expoConfig: { hostUri: 'localhost:8081' },
      experienceUrl: 'exp://[::1]:8081',
      linkingUri: 'exp://10.0.0.7:8081',
    },
    url: 'http://10.0.0.7:3000/api/v1',
  },
  { name: 'the Android emulator', platform: 'android', url: 'http://10.0.2.2:3000/api/v1' },
  { name: 'the iOS simulator', platform: 'ios', url: 'http://localhost:3000/api/v1' },
])('$name', ({ settings = {}, constants = {}, platform, url }) => {
  expect(getMobileApiBaseUrl(settings, constants, platform)).toBe(url);
});
