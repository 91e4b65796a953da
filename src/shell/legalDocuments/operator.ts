import { operatorSettings } from '@/platform/operatorSettings';

/** The documents say where a build has not yet named its operator. */
export const operator = {
  name: operatorSettings.name ?? '【待填写：运营主体名称】',
  registration: operatorSettings.registration ?? '【待填写：统一社会信用代码】',
  address: operatorSettings.address ?? '【待填写：联系地址】',
  email: operatorSettings.email ?? '【待填写：联系邮箱】',
};

export const operatorDetails = `> 运营主体：${operator.name}
> 统一社会信用代码：${operator.registration}
> 联系邮箱：${operator.email}
> 联系地址：${operator.address}`;
