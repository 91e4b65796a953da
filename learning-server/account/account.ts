/*
 * Answers the endpoints for signing in, the profile, invitations and the deletion of an account.
 * Both ways of signing in end in beginSession, which pairs an access token with the learner.
 * Sign-ins and the confirmed deletion run inside writes.answerOnce under the request's idempotency
 * key. Deletion takes two calls in order: re-authorising hands out a token, and confirming needs
 * both that token and the session of the same learner. Switches and invitations live in the
 * World's account, while wrong codes and deletion tokens belong to one registration of the routes.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { nowIso } from '../../src/contracts';
import type { ProfilePatch } from '../../src/session/authRecords';
import { ApiError } from '../apiError';
import { readToken, SAMPLE_SIGN_IN_CODE, type Learner, type SocialProvider } from '../learners';
import type { World } from '../world';
import { createInvitations } from './invitations';

/**
 * The type follows from what createAccount returns, so a field added there reaches World by
 * itself.
 */
declare module '../world' {
  interface World {
    account: ReturnType<typeof createAccount>;
  }
}

/**
 * Counted for each device over the last PAUSE_S seconds, not since the last success.
 */
const WRONG_CODES_BEFORE_PAUSE = 5;
const PAUSE_S = 60;
/**
 * With the default page size the sample learner's list comes as pages of 20, 20 and 5, and the
 * last has no cursor.
 */
const SAMPLE_INVITATIONS = 45;
const DEFAULT_PAGE_SIZE = 20;
const NAME_LIMIT = 40;

/**
 * The endpoints read these fields at each request, so a change to them takes effect while the
 * server runs.
 */
export function createAccount() {
  return {
    invitations: createInvitations(),
    /** Signing in with a 16-character code can be switched off. */
    isCodeSignInOpen: true,
    /** Providers that the server can't reach just now. */
    unavailableProviders: new Set<SocialProvider>(),
  };
}

type SocialProof = { idempotencyKey: string; code?: string; identityToken?: string };

/** Signing in and the learner's own account. */
export function registerAccount(api: FastifyInstance, { account, learners, writes }: World): void {
  // Only codes that were looked up and not found are added. An attempt refused during the pause is
  // not, so it doesn't make the pause longer.
  const wrongCodes: { deviceId: string; at: number }[] = [];
  const learnerByDeletionToken = new Map<string, Learner>();

  const sample = learners.findByCode(SAMPLE_SIGN_IN_CODE);
  if (sample) account.invitations.recordMany(sample, SAMPLE_INVITATIONS);

  function beginSession(learner: Learner) {
    return { accessToken: learners.signIn(learner), user: learner };
  }

  api.post<{ Body: { code: string; idempotencyKey: string; deviceId: string } }>(
    '/auth/internal-code/login',
    async ({ body: { code, idempotencyKey, deviceId } }) =>
      writes.answerOnce(undefined, idempotencyKey, () => {
        if (!account.isCodeSignInOpen) {
          throw new ApiError(503, '内部登录暂未开放。', 'internal-login-unavailable');
        }
        // Wrong codes at 0, 10, 20, 30 and 40 s block an attempt at 45 s. At 61 s the first has
        // dropped out, four are left and the device may try again.
        const lately = wrongCodes.filter(
          (wrong) => wrong.deviceId === deviceId && wrong.at > Date.now() - PAUSE_S * 1000,
        );
        // This stands before the lookup, so during the pause even a right code is refused.
        if (lately.length >= WRONG_CODES_BEFORE_PAUSE) {
          throw new ApiError(429, '尝试次数过多。', 'internal-login-rate-limited', PAUSE_S);
        }
        const learner = learners.findByCode(code);
        if (!learner) {
          wrongCodes.push({ deviceId, at: Date.now() });
          throw new ApiError(400, '登录码不存在或已失效。', 'internal-login-code-invalid');
        }
        return beginSession(learner);
      }),
  );

  /** The stand-in asks neither WeChat nor Apple: their proof itself names the account. */
  function readIdentity(provider: SocialProvider, { code, identityToken }: SocialProof): string {
    if (account.unavailableProviders.has(provider)) {
      throw new ApiError(503, '第三方登录服务暂不可用。', `${provider}-provider-unavailable`);
    }
    // WeChat proves itself by code and Apple by identityToken. The other field is ignored, and an
    // empty proof counts as a missing one.
    const identity = provider === 'wechat' ? code : identityToken;
    if (!identity) throw new ApiError(400, '授权信息不完整。', 'invalid-request');
    return identity;
  }

  // The invitation code is checked before the learner is added, so a wrong code leaves no account
  // behind. An empty code counts as none.
  function register(provider: SocialProvider, displayName: string, invitationCode?: string): Learner {
    const inviter = invitationCode ? learners.findByNumber(invitationCode) : undefined;
    if (invitationCode && !inviter) throw new ApiError(400, '邀请码无效。', 'invitation-code-invalid');
    const { learner } = learners.add({ displayName, linkedAuthProviders: [provider] });
    if (inviter) {
      // The account is new at this point, so its updatedAt serves as the time of registration in
      // the inviter's list.
      const { businessUserId, updatedAt: createdAt } = learner;
      account.invitations.record(inviter, { displayName, businessUserId, createdAt });
    }
    return learner;
  }

  for (const provider of ['wechat', 'apple'] as const) {
    api.post<{ Body: SocialProof & { invitationCode?: string; fullName?: string | null } }>(
      `/auth/social/${provider}/authorize`,
      async ({ body }) =>
        writes.answerOnce(undefined, body.idempotencyKey, () => {
          const identity = readIdentity(provider, body);
          // An identity that is already linked just signs in; its invitationCode and fullName are
          // then not looked at.
          let learner = learners.findByIdentity(identity);
          if (!learner) {
            // An empty fullName gets the default name too, not only null or a missing one.
            learner = register(provider, body.fullName || '新同学', body.invitationCode);
            // Without this link the next authorisation with the same identity would register a
            // second learner.
            learners.linkIdentity(learner, identity);
          }
          return { status: 'authenticated', session: beginSession(learner) };
        }),
    );
  }

  api.post('/auth/logout', async (request) => {
    learners.signOut(readToken(request));
    return {};
  });

  api.get('/auth/me', async (request) => ({ user: learners.require(request) }));

  api.patch<{ Body: ProfilePatch }>('/auth/me', async (request) => {
    const learner = learners.require(request);
    const { displayName, birthDate, gender } = request.body;
    // Only these three fields are taken from the body, so a request can't set others, such as the
    // id or the linked providers.
    const patch: ProfilePatch = { displayName: displayName.trim(), birthDate, gender };
    // Measured after trimming: a name of spaces alone is refused, 40 characters pass and 41 don't.
    if (!patch.displayName || patch.displayName.length > NAME_LIMIT) {
      throw new ApiError(400, `用户名应为 1 至 ${NAME_LIMIT} 个字。`, 'display-name-invalid');
    }
    Object.assign(learner, patch, { updatedAt: nowIso() });
    return { user: learner };
  });

  api.get<{ Querystring: { cursor?: string; limit?: string } }>('/auth/invitations', async (request) => {
    const { cursor, limit } = request.query;
    return account.invitations.list(learners.require(request), cursor, Number(limit ?? DEFAULT_PAGE_SIZE));
  });

  api.post<{ Body: SocialProof & { provider: SocialProvider } }>(
    '/auth/account-deletion/reauthorize',
    async (request) => {
      const learner = learners.require(request);
      const identity = readIdentity(request.body.provider, request.body);
      // An identity that no learner has gives undefined here and is refused just like somebody
      // else's.
      if (learners.findByIdentity(identity)?.id !== learner.id) {
        throw new ApiError(403, '授权的不是当前账号。', 'account-deletion-social-identity-mismatch');
      }
      const deletionToken = randomUUID();
      // The token stays in the map after the deletion, so a repeated confirmation still finds its
      // owner.
      learnerByDeletionToken.set(deletionToken, learner);
      return { deletionToken };
    },
  );

  api.post<{ Body: { deletionToken: string; idempotencyKey: string } }>(
    '/auth/account-deletion/confirm',
    async (request) => {
      const { deletionToken, idempotencyKey } = request.body;
      // The same key came with the re-authorisation; a deletion that is repeated has no session any more.
      const owner = learnerByDeletionToken.get(deletionToken);
      // The prefix keeps this answer apart from one stored under the bare key. The session is
      // required inside the callback, not before it, because the learner's session doesn't outlast
      // the first deletion.
      return writes.answerOnce(owner, `confirm ${idempotencyKey}`, () => {
        const learner = learners.require(request);
        // An unknown token has no owner, so it fails here as well as a token made for another
        // learner.
        if (owner?.id !== learner.id) {
          throw new ApiError(400, '请重新授权后再删除账号。', 'account-deletion-token-invalid');
        }
        learners.remove(learner.id);
        return {
          manualActions: learner.linkedAuthProviders.includes('apple') ? ['revoke_apple_access'] : [],
        };
      });
    },
  );
}
