/*
 * Passes a changed value on to controls that depend on it. `register` reads from a control's
 * record which keys it follows and by which rule; `notify` then applies the rules of all followers
 * of the changed key.
 */
import { isObject } from '../../model/settings/node';
import { TransparencySlider } from '../kit/slider';
import type { PreferenceControl, Setting } from './controls';
import type { PreferenceValue } from './subjects';

type Dependency = (control: PreferenceControl, value: string) => void;

/**
 * The type of the widget is checked first, so this rule does nothing to a control other than a
 * transparency slider.
 */
const rules = new Map<unknown, Dependency>([
  ['tr1', ({ widget }, color) => widget instanceof TransparencySlider && widget.setColor(color)],
]);

/** Lets the controls of a dialog follow one another, as the `t4` of their records say: `{ "line/u3": "tr1" }`. */
export class DependencyHandler {
  private readonly followers: { watchedKey: string; control: PreferenceControl; rule: Dependency }[] = [];

  register(control: PreferenceControl, { record: { t4 } }: Setting): void {
    for (const [key, name] of Object.entries(isObject(t4) ? t4 : {})) {
      const rule = rules.get(name);
      // Records write `line/u3` where the controls say `line.u3`. A name without a rule is passed
      // over.
      if (rule) this.followers.push({ watchedKey: key.replaceAll('/', '.'), control, rule });
    }
  }

  notify(key: string, value: PreferenceValue): void {
    for (const { watchedKey, control, rule } of this.followers) {
      if (watchedKey === key) rule(control, String(value));
    }
  }
}
