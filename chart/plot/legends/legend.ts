import { DrawUtils } from '../../ground/draw/constants';
import { FONT_FAMILY } from '../../ground/draw/paint';

/** How a layer is named in the legend of its pane. */
export interface LegendOptions {
  readonly name: string;
  readonly color: string;
  readonly atFront?: boolean;
}

/** A name and a value, each in its own colour. */
export class Legend {
  valueText = '';
  visible = false;

  constructor(
    readonly name: string,
    public color: string,
    readonly fontSize = DrawUtils.FONT_SIZE_LEGEND,
    readonly fontFamily = FONT_FAMILY,
  ) {}

  setValueText(text: string): void {
    this.valueText = text;
  }
}

/** The entries of one series, or of an indicator with several lines. */
export class LegendGroup extends Legend {
  readonly entries: Legend[] = [];
  private value: Legend | null = null;

  /** A group without entries has nothing to show. */
  get shown(): boolean {
    return this.visible && this.entries.length > 0;
  }

  addEntry(name: string, color: string, fontSize = this.fontSize, fontFamily = this.fontFamily): Legend {
    const entry = new Legend(name, color, fontSize, fontFamily);
    this.entries.push(entry);
    return entry;
  }

  /** The entry that bears the group's own name and value; it comes first. */
  get valueEntry(): Legend {
    if (!this.value) {
      this.value = new Legend(this.name, this.color, this.fontSize, this.fontFamily);
      this.entries.unshift(this.value);
    }
    return this.value;
  }

  override setValueText(text: string): void {
    this.valueEntry.setValueText(text);
  }
}
