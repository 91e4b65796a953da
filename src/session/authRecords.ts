import * as v from 'valibot';
import { listOf, listOrEmpty, maybe, textOrEmpty } from './answers';

/** What learners say of themselves, and may change at any time. */
export type ProfilePatch = Required<v.InferOutput<typeof ProfilePatch>>;
export const ProfilePatch = v.object({
  displayName: textOrEmpty,
  /** Null where the learner has taken it back. */
  birthDate: maybe(v.nullable(v.string())),
  gender: maybe(v.nullable(v.picklist(['male', 'female']))),
});

/** The signed-in learner. One without an id would be stored, and do harm at every start from then on. */
export type AuthUser = v.InferOutput<typeof AuthUser>;
export const AuthUser = v.object({
  id: v.string(),
  /** The public number, which is also the learner's invitation code. */
  businessUserId: textOrEmpty,
  ...ProfilePatch.entries,
  updatedAt: textOrEmpty,
  linkedAuthProviders: listOrEmpty(v.picklist(['wechat', 'apple'])),
});

export type AuthSession = v.InferOutput<typeof AuthSession>;
export const AuthSession = v.object({ accessToken: v.string(), user: maybe(AuthUser) });

/** Whatever else the status says, the learner isn't signed in. */
export type SocialSignInResult = v.InferOutput<typeof SocialSignInResult>;
export const SocialSignInResult = v.union([
  v.object({ status: v.literal('authenticated'), session: AuthSession }),
  v.object({
    status: v.pipe(
      v.string(),
      v.notValue('authenticated'),
      v.transform(() => 'unfinished' as const),
    ),
  }),
]);

export type InvitedUser = v.InferOutput<typeof InvitedUser>;
export const InvitedUser = v.object({
  businessUserId: v.string(),
  displayName: textOrEmpty,
  createdAt: textOrEmpty,
});

/** The last page has no cursor. */
export type InvitedUserPage = v.InferOutput<typeof InvitedUserPage>;
export const InvitedUserPage = v.object({ items: listOf(InvitedUser), nextCursor: maybe(v.string()) });

/** What the learner has still to do, such as "revoke_apple_access". */
export type AccountDeletionResult = v.InferOutput<typeof AccountDeletionResult>;
export const AccountDeletionResult = v.object({ manualActions: listOrEmpty(v.string()) });
