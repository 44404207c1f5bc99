/** An outline that is drawn, clipped or hit-tested more than once. */
export class Path {
  /**
   * Points are kept in call order, each flagged as a line or a move, and a replay hands them in
   * that order to whatever target has these two calls.
   */
  private readonly points: { x: number; y: number; line: boolean }[] = [];

  clear(): void {
    this.points.length = 0;
  }

  moveTo(x: number, y: number): this {
    this.points.push({ x, y, line: false });
    return this;
  }

  lineTo(x: number, y: number): this {
    this.points.push({ x, y, line: true });
    return this;
  }

  close(): this {
    const [first] = this.points;
    // Without a first point there is nothing to return to, and the path stays empty.
    return first ? this.lineTo(first.x, first.y) : this;
  }

  replay(target: Pick<CanvasPath, 'moveTo' | 'lineTo'>): void {
    for (const { x, y, line } of this.points) {
      if (line) target.lineTo(x, y);
      else target.moveTo(x, y);
    }
  }
}
