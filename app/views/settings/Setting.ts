/** One thing that the learner can set. `get` knows the default, and `set` lets the value act. */
export type Setting<Value> = {
  /** A row that this device or course has no use for is left out. Without it, there always is one. */
  isOffered?(): boolean;
  get(): Value;
  set(value: Value): unknown;
};
