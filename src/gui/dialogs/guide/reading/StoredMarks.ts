/** A list of texts in the browser's storage. Whatever goes wrong errs toward "not marked", with a warning. */
export class StoredMarks {
  readonly #key: string;
  readonly #warnings: { read: string; write: string };

  constructor(key: string, warnings: { read: string; write: string }) {
    this.#key = key;
    this.#warnings = warnings;
  }

  read(): Set<string> {
    try {
      const marks: unknown = JSON.parse(localStorage.getItem(this.#key) ?? '[]');
      if (!Array.isArray(marks)) throw new TypeError('It is no list.');
      return new Set(marks);
    } catch (error) {
      console.warn(this.#warnings.read, error);
      return new Set();
    }
  }

  write(marks: Iterable<string>): void {
    try {
      localStorage.setItem(this.#key, JSON.stringify([...marks]));
    } catch (error) {
      console.warn(this.#warnings.write, error);
    }
  }
}
