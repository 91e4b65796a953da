import { randomBytes, randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { ApiError } from './apiError';

export type Learner = {
  id: string;
  businessUserId: string;
  displayName: string;
  birthDate: string | null;
  gender: 'male' | 'female' | null;
  updatedAt: string;
  linkedAuthProviders: ('wechat' | 'apple')[];
};

/** The 16 characters that sign in on a fresh stand-in server; `npm start` prints them. */
export const SAMPLE_SIGN_IN_CODE = 'MULANYUSHE202701';

export type Learners = ReturnType<typeof createLearners>;

/** Who can sign in, and who is. */
export function createLearners() {
  const byId = new Map<string, Learner>();
  const idByToken = new Map<string, string>();
  const idByCode = new Map<string, string>();

  function add(fields: Partial<Learner> = {}, code = randomBytes(8).toString('hex').toUpperCase()) {
    const learner: Learner = {
      id: randomUUID(),
      businessUserId: String(100_001 + byId.size),
      displayName: '林晓舟',
      birthDate: null,
      gender: null,
      updatedAt: new Date().toISOString(),
      linkedAuthProviders: ['wechat'],
      ...fields,
    };
    byId.set(learner.id, learner);
    idByCode.set(code, learner.id);
    return { learner, code };
  }

  function signIn(learner: Learner): string {
    const token = randomUUID();
    idByToken.set(token, learner.id);
    return token;
  }

  add({}, SAMPLE_SIGN_IN_CODE);

  return {
    add,
    signIn,
    findByCode: (code: string) => byId.get(idByCode.get(code) ?? ''),
    findByToken: (token: string) => byId.get(idByToken.get(token) ?? ''),
    signOut: (token: string) => void idByToken.delete(token),
    /** Ends every session of one learner, as the real server does after a ban or a deletion. */
    endSessions(learnerId: string) {
      for (const [token, id] of idByToken) if (id === learnerId) idByToken.delete(token);
    },
    remove(learnerId: string) {
      byId.delete(learnerId);
      for (const [token, id] of idByToken) if (id === learnerId) idByToken.delete(token);
      for (const [code, id] of idByCode) if (id === learnerId) idByCode.delete(code);
    },
    /** The signed-in learner of a call, or none for a guest. */
    of(request: FastifyRequest): Learner | undefined {
      const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
      return token ? byId.get(idByToken.get(token) ?? '') : undefined;
    },
    require(request: FastifyRequest): Learner {
      const learner = this.of(request);
      if (!learner) throw new ApiError(401, '登录已失效，请重新登录。', 'unauthorized');
      return learner;
    },
  };
}
