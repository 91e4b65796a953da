import { installGlobalTelemetryErrors } from './globalTelemetryErrors';
import * as telemetry from './telemetry';

test('an uncaught error is reported once, by its places in the code, and treated as before', () => {
  const report = jest.spyOn(telemetry, 'trackError').mockImplementation(() => {
    throw new Error('telemetry is broken');
  });
  const handleAsBefore = jest.fn();
  ErrorUtils.setGlobalHandler(handleAsBefore);
  installGlobalTelemetryErrors();
  installGlobalTelemetryErrors();

  const caught = new TypeError('token=abc');
  caught.stack = `${caught}\n    at login (/data/anna/index.android.bundle:1:2)\n    at x (/a.js?token=abc:1:2)`;
  ErrorUtils.getGlobalHandler()(caught, true);

  expect(report).toHaveBeenCalledTimes(1);
  const [{ error, severity, screenName }] = report.mock.calls[0]!;
  expect({ severity, screenName, text: String(error), stack: (error as Error).stack }).toEqual({
    severity: 'fatal',
    screenName: 'unknown',
    text: 'Error: Unhandled script error',
    stack: 'at <frame> (index.android.bundle:1:2)',
  });
  expect(handleAsBefore).toHaveBeenCalledWith(caught, true);
});
