import { buildLegalDocument } from './buildLegalDocument';
import { operatorDetails } from './operator';

export const userAgreement = buildLegalDocument({
  slug: 'user-agreement',
  title: '用户协议',
  version: 'V1.1',
  updatedOn: '2026年12月25日',
  effectiveOn: '2027年1月1日',
  body: `欢迎使用沐澜语舍。请您在使用本应用之前，认真阅读并充分理解本协议的全部内容。

${operatorDetails}
`,
});
