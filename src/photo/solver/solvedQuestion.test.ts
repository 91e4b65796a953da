import { describeSolvedTask, parseSolvedTask } from './solvedQuestion';

const read = (task: unknown) => describeSolvedTask(parseSolvedTask(JSON.stringify(task)));

test.each(['', 'x', 'null', '[]', '{"status":"processing","result":{}}', '{"status":"completed"}'])(
  'an address with the result %j says that there is none',
  (text) => expect(describeSolvedTask(parseSolvedTask(text)).status).toBe('结果不可用'),
);

test('a task that lacks its lists, or has them where texts belong, still shows its answer', () => {
  const result = {
    questionType: 'riddle',
    answerSummary: 'на',
    answerItems: [{ answer: ['на'], acceptedAlternatives: 'в' }],
    optionAnalyses: null,
    uncertaintyReason: { text: '看不清' },
    confidence: 0.875,
    recognizedText: ['Летом'],
  };
  expect(read({ status: 'completed', inputType: 'image', recognizedText: 'Летом', result })).toEqual({
    status: '已解析',
    title: '拍照解题结果',
    subtitle: '题型：未确定题型 · 置信度 88%',
    sourceText: 'Летом',
    summary: 'на',
    sections: [{ title: '答案', badge: '未确定题型', body: ['на'] }],
  });
});

test('answers and options say only what is known of them', () => {
  const { title, subtitle, sections } = read({
    status: 'completed',
    inputType: 'text',
    result: {
      questionType: 'multiple_choice',
      answerItems: [
        { answer: 'на' },
        {
          label: '空格',
          answer: 'на',
          acceptedAlternatives: ['к', 'у'],
          explanation: '湖',
          evidence: 'Байкал',
        },
        { label: '第二空' },
        {},
      ],
      optionAnalyses: [
        { optionKey: 'А', selected: false },
        { optionKey: 'Б', optionText: 'на', selected: true, explanation: '对' },
        { selected: false, explanation: '错' },
      ],
      uncertaintyReason: '看不清',
    },
  });
  expect(title).toBe('题目解析结果');
  expect(subtitle).toBe('题型：选择题');
  expect(sections.map(({ body }) => body)).toEqual([
    ['на', '空格：на\n可接受答案：к、у\n解析：湖\n依据：Байкал', '第二空'],
    ['А. 选项\n不选：', 'Б. на\n选择：对', '选项\n不选：错'],
    ['看不清'],
  ]);
});
