/*
 * Checks the label, the disabled flag and the accessibility state of a button, busy and idle.
 */
import { resolveAppButtonState } from './resolveAppButtonState';

// An empty loading label falls back to the usual one, and an idle button ignores it.
test.each([
  { input: { loading: true, loadingLabel: '保存中' }, label: '保存中', disabled: true },
  { input: { loading: true, loadingLabel: '' }, label: '保存', disabled: true },
  { input: { loading: false, loadingLabel: '保存中' }, label: '保存', disabled: false },
])('$input reads $label', ({ input, label, disabled }) => {
  const state = resolveAppButtonState({ label: '保存', disabled: false, ...input });
  expect(state).toEqual({ label, disabled, accessibilityState: { busy: input.loading, disabled } });
});
