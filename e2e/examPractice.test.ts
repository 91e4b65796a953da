import type { LearningServer } from '../learning-server/server';
import { expect, type Page, test } from './fixtures';
import {
  agreeToTerms,
  enterCode,
  leaveAndReturn,
  loseNextAnswer,
  restartAt,
  scrollTo,
  signInAsNewLearner,
  startAndAgree,
} from './steps';

type Texts = Parameters<LearningServer['world']['exams']['publish']>[1];

const GRAMMAR = [1, 2, 3]
  .map((number) => `? Вопрос ${number}\n- Нет ${number}\n+ Да ${number}\n= Потому ${number}.`)
  .join('\n\n');

const SUBMISSIONS = '/exam-papers/submissions';

/** A new learner before the first group of a paper with these texts, all of one pool. */
async function practise(page: Page, server: LearningServer, texts: Texts) {
  const { exams } = server.world;
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const [module] = exams.publish('Своя работа', texts).categories;
  const session = exams.practice.startLesson(learner, module!);
  await restartAt(page, `/question-practice?sessionId=${session.id}&category=${module!.category}`);
  return { learner, session, groups: module!.groups };
}

function listBodies({ requests }: LearningServer, path: string | RegExp): Record<string, unknown>[] {
  return requests
    .filter((request) => request.method === 'POST' && request.path.match(path))
    .map(({ body }) => body as Record<string, unknown>);
}

const listReads = ({ requests }: LearningServer) =>
  requests.filter(({ path }) => /\/sessions\/[^/]+\/group/.test(path)).map(({ path }) => path);

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/** The learner comes back while the group can't be read, and tries again once it can. */
async function returnThroughFailure(page: Page, server: LearningServer): Promise<void> {
  const recover = server.force({ path: /\/group$/ }, { kind: 'answer', status: 500 });
  await leaveAndReturn(page);
  await expect(page.getByRole('button', { name: '重试' })).toBeEnabled();
  recover();
  await press(page, '重试');
}

/** As if the learner had read the question: a group can't be skipped at once. */
async function letTimePass(page: Page): Promise<void> {
  await page.getByRole('button', { name: '题目导航' }).waitFor();
  await page.clock.setFixedTime(await page.evaluate(() => Date.now() + 1_000));
}

test('a choice is sent once, its result stays until the learner goes on, and no press skips a question', async ({
  page,
  server,
}) => {
  await practise(page, server, { grammar: GRAMMAR });
  await press(page, 'A Нет 1');
  await expect(page.getByText('Потому 1.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'B Да 1' })).toContainText('正确答案');
  await expect(page.getByRole('button', { name: '将整组题目移出错题本' })).toBeVisible();
  expect(listBodies(server, SUBMISSIONS)).toHaveLength(1);

  const readsBefore = listReads(server).length;
  await leaveAndReturn(page);
  await expect.poll(() => listReads(server).length).toBeGreaterThan(readsBefore);
  await expect(page.getByText('Потому 1.')).toBeVisible();

  await page.getByRole('button', { name: '下一题' }).dblclick();
  await expect(page.getByText('Вопрос 2')).toBeVisible();
  expect(listBodies(server, '/skip')).toEqual([]);

  await page.reload();
  await expect(page.getByText('Вопрос 2')).toBeVisible();
  await press(page, '上一题');
  await expect(page.getByText('Потому 1.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'B Да 1' })).toBeDisabled();
});

test('until the reply has come, nothing changes what was sent or leads away from it', async ({
  page,
  server,
}) => {
  const reading =
    'Это текст.\n? Первый?\n+ Да\n- Нет\n? Второй?\n+ Да\n- Нет\n\nВторой текст.\n? Третий?\n+ Да';
  await practise(page, server, { reading });
  const reply = server.hold({ path: SUBMISSIONS });

  await page.getByRole('button', { name: 'A Да' }).first().click();
  await press(page, '提交答案');
  await expect(page.getByRole('button', { name: '提交中…' })).toBeDisabled();
  for (const name of ['B Нет', '题目导航', '上一题', '下一题']) {
    await expect(page.getByRole('button', { name }).first()).toBeDisabled();
  }
  await leaveAndReturn(page);
  reply();
  await expect(page.getByText('回答正确')).toBeVisible();
  await expect(page.getByText('Это текст.')).toBeVisible();
});

test('a reply that comes after the learner has left and come back locks no other question', async ({
  page,
  server,
}) => {
  const { learner, groups } = await practise(page, server, { grammar: GRAMMAR });
  const { paper } = groups[0]!;
  server.world.exams.selected.save(learner, paper.id);
  await restartAt(page, `/question-bank-detail?paperId=${paper.id}`);
  await page.getByRole('radio').click();
  await press(page, '进入语法');

  let reply = () => {};
  const until = new Promise<void>((resolve) => (reply = resolve));
  await page.route(`**${SUBMISSIONS}`, async (route) => {
    const response = await route.fetch();
    await until;
    await route.fulfill({ response });
  });
  const graded = page.waitForResponse(`**${SUBMISSIONS}`);
  await press(page, 'A Нет 1');
  await expect.poll(() => server.world.exams.practice.isAnswered(learner, groups[0]!)).toBe(true);
  await press(page, '返回');
  await press(page, '进入语法');
  await expect(page.getByText('Вопрос 2')).toBeVisible();
  reply();
  await (await graded).finished();
  await press(page, 'B Да 2');
  await expect(page.getByText('Потому 2.')).toBeVisible();
});

test('answers whose reply was lost count, and are submitted once', async ({ page, server }) => {
  await practise(page, server, { grammar: GRAMMAR });
  await loseNextAnswer(page, SUBMISSIONS);
  await press(page, 'B Да 1');
  await expect(page.getByText('回答正确')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
  await press(page, '下一题');

  // The server had them, and nobody could say so: what is sent again is no second submission.
  await loseNextAnswer(page, SUBMISSIONS);
  server.force({ path: /\/group$/ }, { kind: 'answer', status: 500 }, 1);
  await press(page, 'B Да 2');
  await expect(page.getByRole('alert').filter({ hasText: '无法连接试卷服务' }).first()).toBeVisible();
  await press(page, 'B Да 2');
  await expect(page.getByText('回答正确')).toBeVisible();
  const [, lost, repeated] = listBodies(server, SUBMISSIONS);
  expect(repeated?.clientSubmissionId).toBe(lost?.clientSubmissionId);
});

test('of an essay that is changed after its reply was lost, the changed text is graded', async ({
  page,
  server,
}) => {
  await practise(page, server, { writing: '? Первое\nwords: 3–9\n> Привет.' });
  const essay = page.getByRole('textbox', { name: '你的作文' });
  const submitInVain = async () => {
    const failures = page.getByRole('alert').filter({ hasText: '无法连接试卷服务' });
    await press(page, '提交答案');
    await expect(failures.first()).toBeVisible();
  };
  await essay.fill('Я живу в Москве.');
  await loseNextAnswer(page, SUBMISSIONS);
  server.force({ path: /\/group$/ }, { kind: 'answer', status: 500 }, 1);
  await submitInVain();

  // The server has the first text. Neither a read nor the next failure may put it in the place of the second.
  await essay.fill('Я живу в Казани.');
  const readsBefore = listReads(server).length;
  await leaveAndReturn(page);
  await expect.poll(() => listReads(server).length).toBeGreaterThan(readsBefore);
  await page.route(`**${SUBMISSIONS}`, (route) => route.abort(), { times: 1 });
  await submitInVain();
  await expect(essay).toHaveValue('Я живу в Казани.');
  await press(page, '提交答案');
  await expect(page.getByText(/^语法和意思还没有人检查过/)).toBeVisible();
  await expect(page.getByText('Я живу в Казани.')).toBeVisible();
});

test('the second of two quick presses skips no question that nobody has read', async ({ page, server }) => {
  await practise(page, server, { grammar: GRAMMAR });
  await letTimePass(page);
  await press(page, '下一题');
  await expect(page.getByText('Вопрос 2')).toBeVisible();
  await press(page, '下一题');
  await letTimePass(page);
  await press(page, '下一题');
  await expect(page.getByText('Вопрос 3')).toBeVisible();
  expect(listBodies(server, /\/skip$/)).toHaveLength(2);
});

test('an essay that was not sent is there again, after another question and after another sign-in', async ({
  page,
  server,
}) => {
  const { exams, learners } = server.world;
  const { learner, code } = learners.add();
  const signIn = async () => {
    await agreeToTerms(page);
    await enterCode(page, code);
    await page.getByText(`居民编号 ${learner.businessUserId}`).waitFor();
  };
  await startAndAgree(page, '/profile');
  await signIn();
  const { id } = exams.publish('Своя работа', { writing: '? Первое\n> Привет.\n\n? Второе\n> Пока.' });
  exams.selected.save(learner, id);
  const essay = page.getByRole('textbox', { name: '你的作文' });
  const enter = async () => {
    await page.getByRole('radio').click();
    await press(page, '进入写作');
  };
  await restartAt(page, `/question-bank-detail?paperId=${id}`);
  await enter();
  await essay.fill('Я живу в Москве.');
  await letTimePass(page);
  await press(page, '下一题');
  await expect(page.getByText('Второе')).toBeVisible();
  await expect(essay).toHaveValue('');
  await press(page, '上一题');
  await expect(essay).toHaveValue('Я живу в Москве.');

  learners.endSessions(learner.id);
  await press(page, '提交答案');
  await press(page, '去登录');
  await signIn();
  await press(page, '做题');
  await press(page, '继续做题');
  await enter();
  await press(page, '上一题');
  await expect(essay).toHaveValue('Я живу в Москве.');
});

test('an essay outlives an application that the phone ends while its learner is elsewhere', async ({
  page,
  server,
}) => {
  await practise(page, server, { writing: '? Первое\n> Привет.' });
  const address = new URL(page.url());
  const essay = page.getByRole('textbox', { name: '你的作文' });
  await essay.fill('Я живу в Москве.');
  await leaveAndReturn(page);
  await restartAt(page, address.pathname + address.search);
  await expect(essay).toHaveValue('Я живу в Москве.');
});

test('a tab that has waited at an essay goes on with what was written in the other one', async ({
  page,
  server,
  context,
}) => {
  await practise(page, server, { writing: '? Первое\n> Привет.' });
  const second = await context.newPage();
  await second.goto(page.url());
  const notice = second.getByRole('heading', { name: '沐澜语舍已在另一个标签页打开' });
  await expect(notice).toBeVisible();
  await page.getByRole('textbox', { name: '你的作文' }).fill('Я живу в Москве.');
  await page.close();
  await expect(notice).toBeHidden();
  await expect(second.getByRole('textbox', { name: '你的作文' })).toHaveValue('Я живу в Москве.');
});

test('half an essay neither hides nor replaces the finished one of another device', async ({
  page,
  server,
}) => {
  const writing = '? Первое\n> Привет.\n\n? Второе\n> Пока.';
  const { groups, session } = await practise(page, server, { writing });
  const essay = page.getByRole('textbox', { name: '你的作文' });
  await essay.fill('Я живу');
  const answer = { answerType: 'text', text: 'Я живу в Москве.' } as const;
  const paperQuestionId = groups[0]!.questions[0]!.question.id;
  const attempt = {
    paperQuestionId,
    answer: { ...answer, paperQuestionId },
    gradingStatus: 'completed',
  } as const;
  server.world.exams.practice.submit(session, groups[0]!, [attempt]);

  // The session has moved on, and the learner hasn't.
  await leaveAndReturn(page);
  await expect(page.getByText('再次提交会取代上次的答案。')).toBeVisible();
  await expect(essay).toHaveValue('Я живу');
  // What is known of the submission can't be refreshed, and the essay doesn't need it.
  const recover = server.force({ path: /\/group$/ }, { kind: 'answer', status: 500 });
  await leaveAndReturn(page);
  await expect(page.getByText('试卷请求失败，请稍后重试。')).toBeVisible();
  await expect(essay).toHaveValue('Я живу');
  recover();
  await press(page, '查看上次的答案');
  await expect(page.getByText('Я живу в Москве.')).toBeVisible();

  await page.reload();
  await press(page, '上一题');
  await expect(page.getByText('Я живу в Москве.')).toBeVisible();
  await press(page, '继续作答');
  await expect(essay).toHaveValue('Я живу');
});

test('what is written while the answer before it is on its way stays, until its lesson is reset', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { exams } = server.world;
  // Too many to be practised at once: each is a lesson.
  const { id } = exams.publish('Своя работа', { writing: '? Тема\n> Привет.\n\n'.repeat(11) });
  exams.selected.save(learner, id);
  await restartAt(page, `/question-practice-lessons?paperId=${id}&category=writing`);
  const essay = page.getByRole('textbox', { name: '你的作文' });
  const enter = (lesson: number) => page.getByRole('button', { name: `第 ${lesson} 题，` }).click();

  await enter(2);
  await essay.fill('Другое');
  await press(page, '返回');
  await enter(1);
  await essay.fill('Я живу');
  const letAnswer = server.hold({ path: SUBMISSIONS });
  await press(page, '提交答案');
  await expect.poll(() => listBodies(server, SUBMISSIONS)).toHaveLength(1);
  await press(page, '返回');
  await enter(1);
  await essay.fill('Я живу в Туле.');
  const isSubmitted = page.waitForResponse(`**${SUBMISSIONS}`);
  letAnswer();
  await (await isSubmitted).finished();
  await press(page, '返回');
  await enter(1);
  await press(page, '继续作答');
  await expect(essay).toHaveValue('Я живу в Туле.');

  await press(page, '返回');
  await press(page, '重置第 1 题做题进度');
  await press(page, '确认重置');
  await expect(page.getByText('做题记录已清空，可重新开始。')).toBeVisible();
  await enter(1);
  await expect(essay).toHaveValue('');
  await press(page, '返回');
  await enter(2);
  await expect(essay).toHaveValue('Другое');
});

test('a text for the wrong-question book is there again at each entry, until it is submitted or reset', async ({
  page,
  server,
}) => {
  const { exams } = server.world;
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const [module] = exams.publish('Своя работа', { writing: '? Первое\n> Привет.' }).categories;
  exams.wrongBook.add(learner, module!.groups[0]!);
  await restartAt(page, '/question-wrong-category?category=writing');
  const essay = page.getByRole('textbox', { name: '你的作文' });
  await press(page, 'Первое，手动加入错题本');
  await essay.fill('Я живу в Москве.');
  await press(page, '返回');
  await press(page, 'Первое，手动加入错题本');
  await expect(essay).toHaveValue('Я живу в Москве.');

  // The learner doesn't wait for the answer.
  const letAnswer = server.hold({ path: SUBMISSIONS }, 1);
  await press(page, '提交答案');
  await expect.poll(() => listBodies(server, SUBMISSIONS)).toHaveLength(1);
  await press(page, '返回');
  const isSubmitted = page.waitForResponse(`**${SUBMISSIONS}`);
  letAnswer();
  await (await isSubmitted).finished();
  await press(page, 'Первое，手动加入错题本');
  await expect(essay).toHaveValue('');

  // What they write on before it comes was not submitted.
  await essay.fill('Я живу');
  const letNextAnswer = server.hold({ path: SUBMISSIONS });
  await press(page, '提交答案');
  await expect.poll(() => listBodies(server, SUBMISSIONS)).toHaveLength(2);
  await press(page, '返回');
  await press(page, 'Первое，手动加入错题本');
  await expect(essay).toHaveValue('Я живу');
  await essay.fill('Я живу в Туле.');
  const isSubmittedToo = page.waitForResponse(`**${SUBMISSIONS}`);
  letNextAnswer();
  await (await isSubmittedToo).finished();
  await press(page, '返回');
  await press(page, 'Первое，手动加入错题本');
  await expect(essay).toHaveValue('Я живу в Туле.');

  await press(page, '返回');
  await press(page, '重置错题答案');
  await press(page, '确认重置');
  await expect(page.getByText(/^已清除错题本中已保存的答案/)).toBeVisible();
  await press(page, 'Первое，手动加入错题本');
  await expect(essay).toHaveValue('');
});

test('an essay outlives failures, and is read by its group until it is graded', async ({ page, server }) => {
  const writing = '? Первое\nwords: 3–9\n> Привет.\n\n? Второе\nwords: 3–9\n> Пока.';
  const { groups } = await practise(page, server, { writing });
  server.force({ path: SUBMISSIONS }, { kind: 'answer', status: 500, body: { message: 'AI 评分超时' } }, 1);
  const essay = page.getByRole('textbox', { name: '你的作文' });
  await essay.fill('Я живу в Москве.');
  // A read that fails stands before the essay, and doesn't lose it.
  const recover = server.force({ path: /\/group$/ }, { kind: 'answer', status: 500 });
  await leaveAndReturn(page);
  await expect(essay).toHaveCount(0);
  recover();
  await press(page, '重试');
  await expect(essay).toHaveValue('Я живу в Москве.');
  await press(page, '提交答案');
  await expect(page.getByText('智能评分超时').last()).toBeVisible();
  const readsBefore = listReads(server).length;
  await press(page, '提交答案');
  await expect(page.getByText('答案已提交，正在等待判定…')).toBeVisible();
  await expect(page.getByText(/^语法和意思还没有人检查过/)).toBeVisible();
  expect(new Set(listBodies(server, SUBMISSIONS).map((body) => body.clientSubmissionId)).size).toBe(1);

  const reads = listReads(server).slice(readsBefore);
  expect(new Set(reads.map((path) => path.split('?')[1]))).toEqual(new Set([`groupId=${groups[0]!.id}`]));
  await press(page, '下一题');
  await expect(page.getByText('Второе')).toBeVisible();
});

test('an option is chosen for a gap of the text', async ({ page, server }) => {
  const cloze = 'Это (1)____ и мама（2）＿＿.\n? 第1空\n- книгу\n+ книга\n? 第2空\n+ дома\n- дом';
  await practise(page, server, { cloze });
  await press(page, '第 1 空，未选择');
  await page.getByRole('dialog').getByRole('button', { name: 'B книга' }).click();
  await expect(page.getByRole('button', { name: '第 1 空，B. книга' })).toHaveText('B. книга');
  await expect(page.getByRole('button', { name: '第 2 空，未选择' })).toHaveText('(2) 请选择');
  await press(page, '提交答案');
  await expect(page.getByText('正确答案：A. дома')).toBeVisible();
});

test('the last gap of a text stands above the options that are offered for it', async ({ page, server }) => {
  const cloze = `${'Длинная строка.\n'.repeat(20)}Это (1)____.\n? 第1空\n- книгу\n+ книга\n- книги\n- книге`;
  await practise(page, server, { cloze });
  await press(page, '第 1 空，未选择');
  const gap = page.locator('[aria-label^="第 1 空"]');
  const options = page.getByRole('dialog');
  const measureRoom = async () => {
    const [below, above] = await Promise.all([options.boundingBox(), gap.boundingBox()]);
    return below && above ? below.y - (above.y + above.height) : -1;
  };
  await expect.poll(measureRoom).toBeGreaterThan(0);
});

test('half-written sentences are not sent, and a gap shows what would have been right', async ({
  page,
  server,
}) => {
  const fill_blank = '? Кто?\nЯ {{blank:1}}, ты {{blank:2}}.\n1 читаю / прочитаю\n2 пишешь';
  await practise(page, server, { fill_blank });
  await page.getByRole('textbox', { name: '第 2 空' }).fill('Пишешь');
  await press(page, '提交答案');
  await expect(page.getByText('请至少完成一道题后再提交。')).toBeVisible();
  expect(listBodies(server, SUBMISSIONS)).toEqual([]);

  const gap = page.getByRole('textbox', { name: '第 1 空' });
  const measureWidth = async () => (await gap.boundingBox())?.width;
  expect(await measureWidth()).toBe(88);
  await gap.fill('читаю эту длинную книгу каждый вечер');
  expect(await measureWidth()).toBe(240);
  await press(page, '提交答案');
  await expect(page.getByText('第 1 空参考：читаю / прочитаю')).toBeVisible();
  await expect(page.getByText(/^第 2 空参考/)).toHaveCount(0);
});

test('the map leads to open questions only, and to the very question', async ({ page, server }) => {
  const text = 'Длинная строка.\n'.repeat(30);
  const questions = '? Кто?\n+ Я\n- Ты\n'.repeat(5);
  const reading = [text + questions, text + questions, text + questions].join('\n\n');
  await practise(page, server, { reading });
  await letTimePass(page);
  await press(page, '下一题');
  await expect(page.getByText('2 / 3')).toBeVisible();
  await press(page, '题目导航');
  await expect(page.getByRole('button', { name: '阅读3，第 11 题，尚未解锁' })).toBeDisabled();
  await press(page, '阅读1，第 2 题，未作答');
  await expect(page.getByText('1 / 3')).toBeVisible();
  const question = page.getByText('题目 2', { exact: true });
  await expect.poll(async () => (await question.boundingBox())?.y).toBeLessThan(140);
});

test('listening goes on past a recording that fails, and can be answered without sound', async ({
  page,
  server,
}) => {
  const turns = 'Антон: Где мой зонт?\nМарина: Дома.\n? Где зонт?\n+ Дома\n- В метро';
  const listening = `male: Антон\nfemale: Марина\n${turns}\n\n${turns}`;
  const restore = server.force({ path: /^\/exam-papers\/media\// }, { kind: 'answer', status: 404 });
  await practise(page, server, { listening });
  await expect(page.getByText('音频资源加载失败')).toBeVisible();
  await letTimePass(page);
  await press(page, '下一题');
  await expect(page.getByRole('alert')).toContainText('听力音频尚未配置');
  await press(page, 'A Дома');
  await expect(page.getByText('回答正确')).toBeVisible();

  restore();
  await press(page, '上一题');
  await expect(page.getByText(/^0:00 \/ 0:0\d$/)).toBeVisible();
});

test('a group that could not be read anew comes back where the learner was', async ({ page, server }) => {
  const reading = `${'Мы живём в старом доме у реки. '.repeat(60)}\n? Где?\n+ У реки\n- В лесу\n? Кто?\n+ Мы\n- Вы`;
  await practise(page, server, { reading });
  await scrollTo(page, '题目 2');
  await returnThroughFailure(page, server);
  await expect(page.getByRole('button', { name: 'A Мы' })).toBeEnabled();
  await expect(page.getByText('题目 2')).toBeInViewport();
});

test('no recording sounds on under the notice that its group could not be read anew', async ({
  page,
  server,
}) => {
  const turns = 'Антон: Где мой большой красный зонт?\nМарина: Он лежит дома на столе.\n'.repeat(12);
  await practise(page, server, { listening: `male: Антон\nfemale: Марина\n${turns}? Где зонт?\n+ Дома` });
  await press(page, '播放');
  await expect(page.getByText(/^0:01 /)).toBeVisible();
  await returnThroughFailure(page, server);
  // Long before the recording has come to its end.
  await expect(page.getByRole('button', { name: '播放', exact: true })).toBeVisible();
  await expect(page.getByText(/^0:0[1-9] /)).toBeVisible();
});

test('a group goes into the wrong-question book at once, and leaves a review when it leaves the book', async ({
  page,
  server,
}) => {
  const { learner, groups } = await practise(page, server, { grammar: GRAMMAR });
  await press(page, '将整组题目加入错题本');
  await expect(page.getByText('已将该题目加入错题本')).toBeVisible();
  for (const group of groups.slice(1)) server.world.exams.wrongBook.add(learner, group);

  await restartAt(page, '/question-wrong-list');
  await expect(page.getByText('1 个题型 · 3 组内容')).toBeVisible();
  await press(page, '语法，3 组内容');
  await press(page, '高频错题');
  await expect
    .poll(() => server.requests.map(({ path }) => path))
    .toContainEqual(expect.stringMatching(/wrong-questions.*sort=wrong_count_desc/));

  const reviews = '/exam-papers/wrong-review-sessions';
  server.force({ path: reviews }, { kind: 'answer', status: 500 }, 1);
  const row = page.getByRole('button', { name: 'Вопрос 2，手动加入错题本' });
  await row.click();
  await expect(page.getByText('试卷请求失败，请稍后重试。')).toBeVisible();
  await row.click();
  await expect(page.getByText('1 / 3')).toBeVisible();
  const [failed, repeated] = listBodies(server, reviews);
  expect(repeated).toEqual(failed);

  await press(page, '将整组题目移出错题本');
  await press(page, '确认移出');
  await expect(page.getByText('2 / 3')).toBeVisible();
  expect(listBodies(server, '/skip')).toHaveLength(1);
});

test('a review asks only what was answered wrong, and what has left the book meanwhile leaves the list', async ({
  page,
  server,
}) => {
  const { exams } = server.world;
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const choices = '? Кто?\n+ Я\n- Ты\n? Где?\n+ Дома\n- Домой';
  const reading = `title: Первый\nТекст.\n${choices}\n\ntitle: Второй\nТекст.\n${choices}`;
  const { groups } = exams.publish('Своя работа', { reading }).categories[0]!;
  await exams.answer(learner, groups, 2);
  await restartAt(page, '/question-wrong-category?category=reading');
  const solved = page.getByRole('button', { name: /^Второй/ });
  await solved.waitFor();
  exams.wrongBook.remove(learner, groups[1]!.id);
  await solved.click();
  await expect(page.getByText('这道题已不在错题本中。')).toBeVisible();
  await expect(solved).toHaveCount(0);

  await page.getByRole('button', { name: /^Первый/ }).click();
  await expect(page.getByRole('button', { name: 'A Я' })).toBeDisabled();
  await press(page, 'A Дома');
  await press(page, '提交答案');
  await expect(page.getByText('回答正确')).toBeVisible();
  expect(exams.wrongBook.list(learner)).toEqual([]);
});

test('saved answers of all papers are cleared together, under the same keys after a failure', async ({
  page,
  server,
}) => {
  await startAndAgree(page);
  const learner = await signInAsNewLearner(page, server);
  const { exams } = server.world;
  for (const title of ['Первая', 'Вторая', 'Третья']) {
    exams.wrongBook.add(learner, exams.publish(title, { grammar: GRAMMAR }).categories[0]!.groups[0]!);
  }
  await restartAt(page, '/question-wrong-category?category=grammar');
  const resets = '/exam-papers/practice-resets';
  server.force({ path: resets }, { kind: 'answer', status: 500 }, 1);
  await press(page, '重置错题答案');
  await press(page, '确认重置');
  await expect(page.getByText('试卷请求失败，请稍后重试。')).toBeVisible();
  await press(page, '确认重置');
  await expect(page.getByText(/^已清除错题本中已保存的答案/)).toBeVisible();

  const bodies = listBodies(server, resets);
  expect(new Set(bodies.map(({ idempotencyKey }) => idempotencyKey)).size).toBe(3);
  expect(bodies.slice(3)).toEqual(expect.arrayContaining(bodies.slice(0, 3)));
});
