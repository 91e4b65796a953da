import { readWechatSettings } from './wechat/wechatSettings';

type SystemPath = {
  /** The whole address that another application has opened. */
  path: string;
  /** It has started the application. */
  initial: boolean;
};

/** Which page an address from outside opens; `null` leaves the learner where they are. */
export function redirectSystemPath({ path, initial }: SystemPath): string | null {
  // WeChat answers through an address. Its own module reads it; the router would say that there is no such page.
  const { appId, universalLink } = readWechatSettings();
  const [scheme, , host] = path.split('/');
  const isForWechat =
    (appId !== '' && scheme === `${appId}:`) ||
    (universalLink !== '' && host === universalLink.split('/')[2]);
  if (!isForWechat) return path;
  return initial ? '/' : null;
}
