/** A journey goes through many screens, on machines that do other things as well. */
jest.setTimeout(120_000);
