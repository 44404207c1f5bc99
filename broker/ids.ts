import { InstanceId } from '@core/codec/instance-ids';
import { seeded } from './market/random';

/** The same twelve bytes for the same parts. */
export function instanceId(...parts: readonly (string | number)[]): InstanceId {
  const random = seeded(...parts);
  return new InstanceId(Array.from({ length: 12 }, () => Math.floor(random() * 256) - 128));
}

/** Numbers of 64 bits, which follow the clock and never repeat. */
export class Numbers {
  private last = 0;

  /** `kind` are the three leading digits. */
  next(kind: number, time: number): string {
    this.last = Math.max(this.last + 1, Math.floor((time - Date.UTC(2020, 0, 1)) / 100));
    return `${kind}${String(this.last).padStart(16, '0')}`;
  }
}
