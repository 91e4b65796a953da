import { expect, test, type Page } from './fixtures';
import { scriptDevice, signInAsNewLearner, startAndAgree } from './steps';

async function openTabs(page: Page): Promise<void> {
  for (const name of ['词书', '做题', '阅读', '我的', '首页']) {
    await page.getByRole('button', { name, exact: true }).click();
  }
}

const throwInPage = (page: Page) =>
  page.evaluate(() => {
    setTimeout(() => {
      throw new TypeError('anna@example.com');
    });
  });

test('an ordinary build tells and keeps nothing about itself', async ({ page, server }) => {
  await startAndAgree(page);
  await openTabs(page);
  await throwInPage(page);
  expect(await page.evaluate(() => Object.keys(localStorage).join())).not.toContain('snowplow');
  expect(server.requests.filter(({ path }) => path.startsWith('/telemetry'))).toEqual([]);
});

test('a build with telemetry sends errors at once and opened screens together', async ({ page, server }) => {
  await scriptDevice(page, { isTelemetryBuild: true });
  await startAndAgree(page);
  const { id } = await signInAsNewLearner(page, server);
  const { events } = server.world.telemetry;

  await throwInPage(page);
  await page.evaluate(() => void Promise.reject(new Error('anna@example.com')));
  const errors = () => events.filter(({ eventType }) => eventType === 'app_error');
  await expect.poll(() => errors().length).toBe(2);
  const told = { message: 'Error: application-error', screenName: 'profile', learnerId: id, userId: id };
  expect(errors()).toMatchObject([told, told]);

  await openTabs(page);
  await expect
    .poll(() => events.filter(({ eventName }) => eventName === 'screen.view').map((view) => view.screenName))
    .toEqual(expect.arrayContaining(['home', 'profile', 'vocab-list', 'practice']));
  expect(errors()).toHaveLength(2);
  expect(JSON.stringify(server.requests)).not.toContain('anna@example.com');
});
