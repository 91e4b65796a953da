/** «1.» or «1、»: a whole number, so not the beginning of «1.5». */
const RULE_NUMBER = String.raw`\d+(?:、|\.(?!\d))`;
const LEADING_NUMBER = new RegExp(String.raw`^${RULE_NUMBER}\s*`);
const BEFORE_NUMBER = new RegExp(String.raw`(?<!\d)(?=${RULE_NUMBER})`);

/** The rules of a point, one by one and without their numbers. */
export function listCoreRules(coreRules: string): string[] {
  const text = coreRules.replaceAll('\r', '').trim();
  if (!text) return [];
  const lines = cleanRules(text.split('\n'));
  if (lines.length > 1) return lines;
  const pieces = cleanRules(text.split(BEFORE_NUMBER));
  return pieces.length > 1 ? pieces : [text];
}

function cleanRules(rules: string[]): string[] {
  return rules.map(stripRulePrefix).filter(Boolean);
}

function stripRulePrefix(rule: string): string {
  return rule.trim().replace(LEADING_NUMBER, '').trim();
}
