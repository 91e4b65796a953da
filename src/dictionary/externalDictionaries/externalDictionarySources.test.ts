const { env } = process;

beforeEach(() => {
  jest.resetModules(); // Build settings are read as a module loads.
  process.env = { ...env, EXPO_PUBLIC_API_BASE_URL: 'http://127.0.0.1:3000/api/v1' };
});
afterEach(() => {
  process.env = env;
  Object.assign(globalThis, { __DEV__: true });
});

test('a word stays one value of the address, whatever it holds', async () => {
  process.env.EXPO_PUBLIC_BKRS_HOST = 'slovar.example';
  process.env.EXPO_PUBLIC_QIANYIX_HOST = 'cidian.example';
  const { externalDictionarySources } = await import('./externalDictionarySources');
  const { bkrs, qianyix } = externalDictionarySources;
  expect(bkrs.buildUrl('кот')).toBe('https://slovar.example/slovo.php?ch=%D0%BA%D0%BE%D1%82');
  expect(qianyix.buildUrl('a&b c')).toBe('https://cidian.example/index.php?q=a%26b%20c');
});

test('without a host, only developers get a page: that of the stand-in server', async () => {
  const { bkrs } = (await import('./externalDictionarySources')).externalDictionarySources;
  expect(bkrs.buildUrl('x')).toBe('http://127.0.0.1:3000/slovo.php?ch=x');
  Object.assign(globalThis, { __DEV__: false });
  expect(bkrs.buildUrl('x')).toBeUndefined();
});
