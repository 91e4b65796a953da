export type AppleAuthResult =
  | {
      status: 'authorized';
      identityToken: string;
      authorizationCode: string;
      /** The server checks its hash against the one inside the identity token. */
      rawNonce: string;
      /** Apple tells name and e-mail at the first sign-in only. */
      fullName: string | null;
      email: string | null;
    }
  | { status: 'cancelled' }
  | { status: 'unsupported' }
  | { status: 'failed'; message: string };

export type AppleAuth = {
  isAvailable: () => Promise<boolean>;
  authorize: () => Promise<AppleAuthResult>;
};
