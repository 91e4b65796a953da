/*
 * Returns the result that the scripted device sets for customer service, or else `unsupported`.
 */
import { readScriptedDevice } from '../scriptedDevice';
import type { WechatCustomerService } from './wechatCustomerService.types';

export const wechatCustomerService: WechatCustomerService = {
  open: async () => readScriptedDevice().wechatCustomerService ?? { status: 'unsupported' },
};
