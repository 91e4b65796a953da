import { loadWhenShown } from '@/ui/loadWhenShown';
import { PrivacyBootstrap } from './consent/PrivacyBootstrap';
import { RuntimeLoadingFallback } from './RuntimeLoadingFallback';
import { TelemetryErrorBoundary } from './TelemetryErrorBoundary';

// Loaded on demand: nothing of the runtime may start before the learner has agreed.
const ConsentedAppRuntime = loadWhenShown(async () => {
  const runtime = await import('./runtime/ConsentedAppRuntime');
  return runtime.ConsentedAppRuntime;
});

export function RootLayout() {
  return (
    <PrivacyBootstrap>
      <TelemetryErrorBoundary>
        <ConsentedAppRuntime fallback={<RuntimeLoadingFallback />} />
      </TelemetryErrorBoundary>
    </PrivacyBootstrap>
  );
}
