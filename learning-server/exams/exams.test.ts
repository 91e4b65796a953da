import Fastify from 'fastify';
import type {
  ExamPaperAnswer,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeLessonsPage,
  ExamPaperPracticeSession,
  ExamPaperSubmissionResult,
  ExamPaperWrongQuestionPage,
} from '../../src/exam/examPaperRecords';
import { createLearners } from '../learners';
import { createOnceOnlyWrites } from '../onceOnlyWrites';
import type { World } from '../world';
import { createExams, registerExams } from './exams';
import { gradeAnswer } from './grading';
import { listGroups, type Paper } from './papers';

const learners = createLearners();
const exams = createExams();
const app = Fastify({ forceCloseConnections: true });
registerExams(app, { exams, learners, writes: createOnceOnlyWrites() } as World);
const { learner } = learners.add();
const accessToken = learners.signIn(learner);

let address: string;
beforeAll(async () => void (address = await app.listen({ port: 0 })));
afterAll(() => app.close());

async function call<Answer>(path: string, body?: object): Promise<Answer> {
  const response = await fetch(`${address}/exam-papers${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { Authorization: `Bearer ${accessToken}`, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
  return (await response.json()) as Answer;
}

let keys = 0;
async function startLesson({ id, categories }: Paper): Promise<ExamPaperPracticeSession> {
  const { category } = categories[0]!;
  const lesson = { paperId: id, category, lessonIndex: 0, perLessonCount: 20 };
  const body = { ...lesson, idempotencyKey: `start-${(keys += 1)}` };
  return (await call<{ session: ExamPaperPracticeSession }>('/sessions', body)).session;
}

const submit = (sessionId: string, paperGroupId: string, answers: ExamPaperAnswer[]) =>
  call<ExamPaperSubmissionResult>('/submissions', {
    sessionId,
    paperGroupId,
    clientSubmissionId: `submit-${(keys += 1)}`,
    answers,
  });

test('every question of every paper can be answered and is explained', () => {
  const groups = exams.listPapers().flatMap(listGroups);
  expect(exams.listPapers()).toHaveLength(25);
  const solved = groups.flatMap(({ questions }) => questions);
  expect(new Set(solved.map(({ question }) => question.id)).size).toBe(solved.length);
  const faulty = solved.filter(({ question: { options, blanks, questionType }, solution }) => {
    const { acceptedByBlankId, correctOptionId, explanation, references } = solution;
    if (questionType === 'choice' || questionType === 'listening_choice') {
      return !correctOptionId || !explanation || !options?.length;
    }
    if (questionType !== 'fill_blank') return references.length === 0;
    return !explanation || !blanks?.length || blanks.some(({ id }) => !acceptedByBlankId[id]?.length);
  });
  expect(faulty).toEqual([]);
  expect(groups.filter(({ questions, material }) => !questions.length || material.title === '')).toEqual([]);
});

test('a session goes on where answers are missing, and a wrong answer comes back for review', async () => {
  const text = '? Это ____.\n- книгу\n+ книга\n= 第一格。\n\n? Я читаю ____.\n+ книгу\n- книга\n= 第四格。';
  const paper = exams.publish('两道题', { grammar: text });
  const [first, second] = listGroups(paper);
  const choose = ({ questions }: typeof first & object, optionKey: string): ExamPaperAnswer[] => {
    const { id } = questions[0]!.question;
    return [{ paperQuestionId: id, answerType: 'option', selectedOptionId: `${id}-${optionKey}` }];
  };
  const session = await startLesson(paper);
  expect(session.currentGroupId).toBe(first!.id);
  const result = await submit(session.id, first!.id, choose(first!, 'A'));
  expect(result.submission.attempts[0]).toMatchObject({ correctness: 'incorrect', explanation: '第一格。' });
  expect(result.session.currentGroupId).toBe(second!.id);
  expect(result.navigation.map(({ available, status }) => [available, status])).toEqual([
    [true, 'incorrect'],
    [true, 'unanswered'],
  ]);
  expect((await startLesson(paper)).currentGroupId).toBe(second!.id);

  const query = `/${paper.id}/lessons?category=grammar&perLessonCount=20&page=1&pageSize=1`;
  const { lessons } = await call<ExamPaperPracticeLessonsPage>(query);
  expect(lessons).toMatchObject([{ lessonIndex: 0, completedQuestionCount: 1, completed: false }]);

  const wrong = () => call<ExamPaperWrongQuestionPage>(`/wrong-questions?paperId=${paper.id}`);
  expect((await wrong()).items).toMatchObject([{ paperGroupId: first!.id, wrongCount: 1 }]);
  const review = { category: 'grammar', sort: 'default', kind: 'sequence', idempotencyKey: 'review' };
  const { sessions } = await call<{ sessions: { session: ExamPaperPracticeSession }[] }>(
    '/wrong-review-sessions',
    { ...review, paperGroupId: first!.id },
  );
  await submit(sessions[0]!.session.id, first!.id, choose(first!, 'B'));
  expect((await wrong()).items).toEqual([]);
});

test('accepted variants are right whatever their capitals, ё and full stops; texts are graded though nobody waits for them', async () => {
  const paper = exams.publish('填空和翻译', {
    fill_blank: '? 填空。\nОн {{blank:1}} и {{blank:2}}.\n1 пошёл / пришёл\n2 пел\n= 过去时。',
    translation: 'Кот. 【【【Он спит на окне.】】】\n? 译成汉语。\n= 它在窗台上睡觉。',
  });
  const [blanks, translation] = listGroups(paper).map(({ id, questions }) => ({ id, ...questions[0]! }));
  const session = await startLesson(paper);
  const values = ['Пришел. ', 'пила'].map((value, place) => ({
    blankId: blanks!.question.blanks![place]!.id,
    value,
  }));
  const filled = await submit(session.id, blanks!.id, [
    { paperQuestionId: blanks!.question.id, answerType: 'blanks', blanks: values },
  ]);
  expect(filled.submission.attempts[0]?.blankDetails?.map(({ accepted }) => accepted)).toEqual([true, false]);

  const second = await call<{ session: ExamPaperPracticeSession }>('/sessions', {
    ...{ paperId: paper.id, category: 'translation', lessonIndex: 0, perLessonCount: 20 },
    idempotencyKey: 'translate',
  });
  exams.practice.gradingMs = 20;
  const { submission } = await submit(second.session.id, translation!.id, [
    { paperQuestionId: translation!.question.id, answerType: 'text', text: '它在' },
  ]);
  expect(submission.gradingStatus).toBe('processing');
  const listWrong = () =>
    call<ExamPaperWrongQuestionPage>(`/wrong-questions?paperId=${paper.id}&category=translation`);
  while ((await listWrong()).items.length === 0);
  const path = `/sessions/${second.session.id}/group?groupId=${translation!.id}`;
  const { latestSubmission } = await call<ExamPaperPracticeGroupView>(path);
  expect(latestSubmission).toMatchObject({
    gradingStatus: 'completed',
    attempts: [{ correctness: 'incorrect' }],
  });
});

test('a text that nobody has read is neither praised nor scored', async () => {
  const paper = exams.publish('作文、口语和翻译', {
    writing: '? Напишите о себе.\nwords: 6–9\n> Меня зовут Ли. Я учу русский язык.',
    translation: '【【【Он спит на окне.】】】\n? 译成汉语。\n= 它在窗台上睡觉。',
    speaking: 'Сосед.\n? Откуда вы?\n> Я приехал из Сианя. Это очень старый город.',
  });
  const [essay, translation, reply] = listGroups(paper).map(({ questions }) => questions[0]!);
  const grade = async (question: typeof essay, text: string) => {
    const answer = { paperQuestionId: question!.question.id, answerType: 'text' as const, text };
    const { correctness, score } = await gradeAnswer(question!, answer);
    return { correctness, score };
  };
  const unread = [
    await grade(essay, 'Я есть Ли и я хотеть учить русская язык много.'),
    await grade(essay, 'мама мама мама мама мама мама мама мама'),
    await grade(essay, 'Меня зовут Ли. Я не учу русский язык.'),
    await grade(translation, '它在窗台下面唱歌。'),
    await grade(translation, '它不在窗台上睡觉。'),
    await grade(reply, 'Из Сианя.'),
  ];
  expect(unread).toEqual(unread.map(() => ({ correctness: null, score: undefined })));
  expect(await grade(essay, 'меня зовут ли, я учу русский язык')).toEqual({
    correctness: 'correct',
    score: 100,
  });
  expect(await grade(essay, 'Меня зовут.')).toEqual({ correctness: 'incorrect', score: 33 });
  expect(await grade(translation, 'Он спит на окне.')).toEqual({ correctness: 'incorrect', score: 0 });
});
