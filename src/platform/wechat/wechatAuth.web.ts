/*
 * Answers from the scripted device: a `wechatAuth` set there means available and is itself the
 * result.
 */
import { readScriptedDevice } from '../scriptedDevice';
import type { WechatAuth } from './wechatAuth.types';

export const wechatAuth: WechatAuth = {
  isAvailable: async () => readScriptedDevice().wechatAuth !== undefined,
  authorize: async () => readScriptedDevice().wechatAuth ?? { status: 'unsupported' },
};
