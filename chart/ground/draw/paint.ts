export enum PaintStyle {
  FILL,
  FILL_AND_STROKE,
  STROKE,
}

export const FONT_FAMILY = 'Roboto-regular, Geneva, sans-serif';

/** How something is drawn. One paint serves many draws and is changed in between. */
export class Paint {
  style = PaintStyle.STROKE;
  fillColor = '#000000';
  strokeColor = '#000000';
  /** Takes the place of both colours. */
  gradient: CanvasGradient | null = null;
  lineWidth = 1;
  alpha = 1;
  italic = false;
  bold = false;
  /** Device pixels. */
  fontSize = 12;
  fontFamily = FONT_FAMILY;
  textAlign: CanvasTextAlign = 'left';
  textBaseline: CanvasTextBaseline = 'alphabetic';
  /** As `dashForIndex` gives it. */
  dash: number[] = [];

  setColor(color: string): void {
    this.fillColor = color;
    this.strokeColor = color;
  }

  get font(): string {
    const { italic, bold, fontSize, fontFamily } = this;
    return `${italic ? 'italic' : 'normal'} ${bold ? 'bold' : 'normal'} ${fontSize}px ${fontFamily}`;
  }
}
