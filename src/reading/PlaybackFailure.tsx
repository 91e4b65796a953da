import { Text } from 'react-native';
import { colors, typography } from '@/ui/designTokens';

/** Why a sentence can't be heard, below it. */
export function PlaybackFailure({ message }: { message: string | null }) {
  return (
    message && (
      <Text role="alert" style={{ ...typography.label, color: colors.danger }}>
        {message}
      </Text>
    )
  );
}
