import { buildLegalDocument } from './buildLegalDocument';
import { operatorDetails } from './operator';

export const privacyPolicy = buildLegalDocument({
  slug: 'privacy-policy',
  title: '隐私政策',
  version: 'V1.5',
  updatedOn: '2026年12月25日',
  effectiveOn: '2027年1月1日',
  body: `沐澜语舍（以下简称“本应用”）是一款面向中文用户的俄语学习应用。本政策说明我们如何收集、使用、保存和保护您的个人信息，以及您享有的权利。

${operatorDetails}
`,
});
