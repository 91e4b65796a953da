/*
 * Fetches the dialogue configuration and has a sentence evaluated, through two clients that differ
 * in their messages but share one error class. Both requests hand `fetchJson` a schema. The one
 * for the configuration is loose and leaves the details to whoever completes it, while an
 * evaluation that does not fit its schema is refused under a code of its own.
 */
import * as v from 'valibot';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import {
  type ScenarioDialogueConfig,
  ScenarioDialogueGrammarEvaluation,
  type ScenarioDialogueGrammarEvaluationRequest,
} from './dialogueRecords';

type Particulars = ConstructorParameters<typeof MobileApiError>[1] & { rolloverToken?: string };

/** Of requests and of the live connection: there status 0 is the phone's own finding, 400 the server's. */
export class ScenarioDialogueApiError extends MobileApiError {
  /** Lets another session go on where this one had to end. */
  readonly rolloverToken?: string;

  constructor(message: string, { rolloverToken, ...particulars }: Particulars) {
    // The token is split off first, so the base class gets only its own particulars.
    super(message, particulars);
    this.rolloverToken = rolloverToken;
  }
}

const configApi = createApiClient({
  errorClass: ScenarioDialogueApiError,
  noAnswerMessage: (url) => `无法连接情景对话配置服务，请确认 API 已启动。当前请求地址：${url}`,
  refusalMessage: '实时对话请求失败，请稍后重试。',
});

const grammarApi = createApiClient({
  errorClass: ScenarioDialogueApiError,
  noAnswerMessage: '无法连接语法评估服务，请稍后重试。',
  refusalMessage: '语法评估失败，请稍后重试。',
});

/** As received: `normalizeScenarioDialogueConfig` completes it. */
export function fetchScenarioDialogueConfig(
  signal?: AbortSignal,
): Promise<Partial<Record<keyof ScenarioDialogueConfig, unknown>>> {
  return configApi.fetchJson('/speech/scenario-dialogue/config', {
    signal,
    schema: v.record(v.string(), v.unknown()),
  });
}

export async function evaluateScenarioDialogueGrammar(
  accessToken: string,
  body: ScenarioDialogueGrammarEvaluationRequest,
): Promise<ScenarioDialogueGrammarEvaluation> {
  try {
    // Without `await` a rejection would pass by the `catch` below and reach the caller with its
    // first code.
    return await grammarApi.fetchJson('/speech/scenario-dialogue/grammar-evaluations', {
      method: 'POST',
      accessToken,
      body,
      schema: ScenarioDialogueGrammarEvaluation,
    });
  } catch (failure) {
    // Every other failure goes on unchanged, with its own message and code.
    if (!(failure instanceof ScenarioDialogueApiError) || failure.code !== 'invalid-answer') throw failure;
    const { status } = failure;
    const code = 'scenario-dialogue-grammar-invalid-response';
    throw new ScenarioDialogueApiError('语法评估返回异常，请重新评估。', { status, code });
  }
}
