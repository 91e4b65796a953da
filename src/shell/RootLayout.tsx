import { lazy, Suspense } from 'react';
import { PrivacyBootstrap } from './consent/PrivacyBootstrap';
import { RuntimeLoadingFallback } from './RuntimeLoadingFallback';
import { TelemetryErrorBoundary } from './TelemetryErrorBoundary';

// Loaded on demand: nothing of the runtime may start before the learner has agreed.
const ConsentedAppRuntime = lazy(() => import('./runtime/ConsentedAppRuntime'));

export function RootLayout() {
  return (
    <PrivacyBootstrap>
      <TelemetryErrorBoundary>
        <Suspense fallback={<RuntimeLoadingFallback />}>
          <ConsentedAppRuntime />
        </Suspense>
      </TelemetryErrorBoundary>
    </PrivacyBootstrap>
  );
}
