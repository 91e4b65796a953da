type AppButtonInput = { disabled: boolean; label: string; loading: boolean; loadingLabel?: string };

export type AppButtonState = {
  accessibilityState: { busy: boolean; disabled: boolean };
  disabled: boolean;
  label: string;
};

/** A busy button takes no presses, and may say what it is doing. */
export function resolveAppButtonState({
  disabled,
  label,
  loading,
  loadingLabel,
}: AppButtonInput): AppButtonState {
  const isDisabled = disabled || loading;
  return {
    accessibilityState: { busy: loading, disabled: isDisabled },
    disabled: isDisabled,
    label: (loading && loadingLabel) || label,
  };
}
