/*
 * Has single messages evaluated and decides which result the sheet shows. The answers are kept by
 * message id in `useMessageAnswers`; this hook adds only which message is shown and whether the
 * sheet is open. The sheet's content is derived from both on each render, so it needs the message
 * to be still in the list and its answer to be a success.
 */
import { useState } from 'react';
import { useAsker } from '@/session/asker';
import type { ScenarioDialogueScenarioOption } from './dialogueConfig';
import { buildScenarioDialogueGrammarContext, type ScenarioDialogueMessage } from './dialogueMessages';
import type { ScenarioDialogueGrammarEvaluation } from './dialogueRecords';
import { evaluateScenarioDialogueGrammar } from './scenarioDialogueApi';
import { useMessageAnswers } from './useMessageAnswers';

/**
 * The prefix takes 26 of these characters, which leaves 94 for the message id.
 */
const REQUEST_ID_LENGTH = 120;

/** The learner's sentences corrected, each in a sheet that opens by itself when it is ready. */
export function useGrammarEvaluations(
  messages: ScenarioDialogueMessage[],
  scenario: ScenarioDialogueScenarioOption,
) {
  const { accessToken } = useAsker();
  const { answers, ask } = useMessageAnswers<ScenarioDialogueGrammarEvaluation>(explainFailure);
  const [shown, setShown] = useState({ messageId: '', isOpen: false });

  const evaluation = answers[shown.messageId];
  const message = messages.find(({ id }) => id === shown.messageId);
  return {
    answers,
    evaluate: async ({ id, russian }: ScenarioDialogueMessage) => {
      // True for a fresh success and at once for a kept one; false after a failure or while the
      // first request is still under way, so a second tap opens nothing.
      const isKnown = await ask(id, async () => {
        // Thrown inside the request, so that `ask` records it as this message's error.
        if (!accessToken) throw new Error('请先登录后使用语法评估。');
        return evaluateScenarioDialogueGrammar(accessToken, {
          requestId: `scenario-dialogue-grammar:${id}`.slice(0, REQUEST_ID_LENGTH),
          text: russian,
          context: buildScenarioDialogueGrammarContext(messages, id, scenario),
        });
      });
      // A sheet that is being read stays as it is.
      if (isKnown) setShown((last) => (last.isOpen ? last : { messageId: id, isOpen: true }));
    },
    sheet: {
      visible: shown.isOpen && message !== undefined && evaluation?.status === 'success',
      // The message id stays, so the sheet keeps its content while it closes.
      onClose: () => setShown((last) => ({ ...last, isOpen: false })),
      result: evaluation?.status === 'success' ? evaluation.answer : undefined,
      sourceText: message?.russian ?? '',
    },
  };
}

function explainFailure(failure: unknown): string {
  return (failure instanceof Error && failure.message.trim()) || '语法评估失败，请稍后重试。';
}
