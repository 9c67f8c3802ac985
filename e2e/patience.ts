/** A journey goes through many screens, on machines that do other things as well. */
jest.setTimeout(120_000);
/** On a busy machine a tap can get lost between two screens. What fails twice is a fault, and both are told. */
jest.retryTimes(1, { logErrorsBeforeRetry: true });
