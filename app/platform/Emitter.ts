type Handler = (payload: never) => void;
type Payload<P> = [P] extends [void] ? [] : undefined extends P ? [payload?: P] : [payload: P];
/** Anything that can be listened to, whatever its events. */
// biome-ignore lint/suspicious/noExplicitAny: an emitter's map is known only where it is named
export type AnyEmitter = Emitter<any>;
type EventsOf<E extends AnyEmitter> = E extends Emitter<infer Events> ? Events : never;

/**
 * Typed events. `Events` maps each event name to its payload; an event without one has `void`.
 * Handlers run at once, in the order in which they came.
 */
export class Emitter<Events extends object> {
  readonly #handlers = new Map<keyof Events, Handler[]>();
  #listening: { to: AnyEmitter; stop: () => void }[] = [];

  /** Answers the function that ends the listening. */
  on<N extends keyof Events>(name: N, handler: (payload: Events[N]) => void): () => void {
    this.#handlers.set(name, [...(this.#handlers.get(name) ?? []), handler]);
    return () => this.off(name, handler);
  }

  once<N extends keyof Events>(name: N, handler: (payload: Events[N]) => void): () => void {
    const stop = this.on(name, (payload) => {
      stop();
      handler(payload);
    });
    return stop;
  }

  /** Without a handler, all handlers of that event go; without a name, all there are. */
  off<N extends keyof Events>(name?: N, handler?: (payload: Events[N]) => void): void {
    if (name === undefined) this.#handlers.clear();
    else this.#handlers.set(name, handler ? (this.#handlers.get(name) ?? []).filter((one) => one !== handler) : []);
  }

  trigger<N extends keyof Events>(name: N, ...[payload]: Payload<Events[N]>): void {
    for (const handler of this.#handlers.get(name) ?? []) handler(payload as never);
  }

  /** Listens to another emitter until `stopListening`, so that who goes away can let go of everything at once. */
  listenTo<E extends AnyEmitter, N extends keyof EventsOf<E>>(to: E, name: N, handler: (payload: EventsOf<E>[N]) => void): () => void {
    const stop = to.on(name, handler);
    this.#listening.push({ to, stop });
    return stop;
  }

  /** Without an emitter, the listening to all of them ends. */
  stopListening(to?: AnyEmitter): void {
    for (const one of this.#listening) if (!to || one.to === to) one.stop();
    this.#listening = to ? this.#listening.filter((one) => one.to !== to) : [];
  }
}
