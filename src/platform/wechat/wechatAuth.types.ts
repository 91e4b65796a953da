export type WechatAuthResult =
  /** The server exchanges the code for the learner's WeChat identity. */
  | { status: 'authorized'; code: string }
  | { status: 'cancelled' }
  | { status: 'not_installed' }
  | { status: 'unsupported' }
  | { status: 'failed'; message: string };

export type WechatAuth = {
  /** Whether this build can talk to WeChat; not whether WeChat is installed. */
  isAvailable: () => Promise<boolean>;
  authorize: () => Promise<WechatAuthResult>;
};
