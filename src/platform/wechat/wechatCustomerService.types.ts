/**
 * Tells how an attempt to open customer service ended; only `failed` brings a message.
 */
export type WechatCustomerServiceResult =
  | { status: 'opened' }
  | { status: 'not_installed' }
  | { status: 'unsupported' }
  | { status: 'failed'; message: string };

export type WechatCustomerService = { open: () => Promise<WechatCustomerServiceResult> };
