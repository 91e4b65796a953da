import { randomBytes, randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { nowIso } from '../src/contracts';
import type { AuthUser } from '../src/session/authRecords';
import { ApiError } from './apiError';

export type SocialProvider = AuthUser['linkedAuthProviders'][number];

/** The server always sends every field. */
export type Learner = Required<AuthUser>;

/** The 16 characters that sign in on a fresh stand-in server; `npm start` prints them. */
export const SAMPLE_SIGN_IN_CODE = 'MULANYUSHE202701';

export type Learners = ReturnType<typeof createLearners>;

/** Who can sign in, and who is. */
export function createLearners() {
  const byId = new Map<string, Learner>();
  const idByToken = new Map<string, string>();
  const idByCode = new Map<string, string>();
  const idByIdentity = new Map<string, string>();
  const disabledIds = new Set<string>();
  let lastNumber = 100_000;

  /**
   * A new learner, and the code that signs this learner in. WeChat and Apple know the learner under
   * the provider and the public number: "wechat-100001", "apple-100001".
   */
  function add(fields: Partial<Learner> = {}, code = randomBytes(8).toString('hex').toUpperCase()) {
    const learner: Learner = {
      id: randomUUID(),
      businessUserId: String((lastNumber += 1)),
      displayName: '林晓舟',
      birthDate: null,
      gender: null,
      updatedAt: nowIso(),
      linkedAuthProviders: ['wechat'],
      ...fields,
    };
    byId.set(learner.id, learner);
    idByCode.set(code, learner.id);
    for (const provider of learner.linkedAuthProviders) {
      idByIdentity.set(`${provider}-${learner.businessUserId}`, learner.id);
    }
    return { learner, code };
  }

  function forget(ids: Map<string, string>, learnerId: string) {
    for (const [key, id] of ids) if (id === learnerId) ids.delete(key);
  }

  function checkEnabled(learner: Learner): Learner {
    if (disabledIds.has(learner.id)) throw new ApiError(403, '账号已被停用。', 'account-disabled');
    return learner;
  }

  add({}, SAMPLE_SIGN_IN_CODE);

  return {
    add,
    signIn(learner: Learner): string {
      checkEnabled(learner);
      const token = randomUUID();
      idByToken.set(token, learner.id);
      return token;
    },
    signOut: (token: string) => void idByToken.delete(token),
    findByCode: (code: string) => byId.get(idByCode.get(code) ?? ''),
    findByNumber: (businessUserId: string) =>
      [...byId.values()].find((learner) => learner.businessUserId === businessUserId),
    /** The account behind what WeChat or Apple vouches for. */
    findByIdentity: (identity: string) => byId.get(idByIdentity.get(identity) ?? ''),
    linkIdentity: (learner: Learner, identity: string) => void idByIdentity.set(identity, learner.id),
    /** Ends every session of one learner, as the real server does after a ban or a deletion. */
    endSessions: (learnerId: string) => forget(idByToken, learnerId),
    /** The account stays, but its owner is refused. */
    disable: (learnerId: string) => void disabledIds.add(learnerId),
    remove(learnerId: string) {
      byId.delete(learnerId);
      for (const ids of [idByToken, idByCode, idByIdentity]) forget(ids, learnerId);
    },
    findByToken: (token: string) => byId.get(idByToken.get(token) ?? ''),
    /** The signed-in learner of a call, or none for a guest. */
    of(request: FastifyRequest): Learner | undefined {
      return this.findByToken(readToken(request));
    },
    require(request: FastifyRequest): Learner {
      const learner = this.of(request);
      if (!learner) throw new ApiError(401, '登录已失效，请重新登录。', 'unauthorized');
      return checkEnabled(learner);
    },
  };
}

export function readToken(request: FastifyRequest): string {
  return /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1] ?? '';
}
