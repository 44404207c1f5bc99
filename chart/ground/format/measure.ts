import { priceFormat } from './price-format';

export interface MeasuredPoint {
  readonly x: number;
  readonly y: number;
  readonly bar: number;
  readonly price: number;
}

/** From one point to another: bars, distance of the prices, and the angle as it is seen. "12 / 250.0 / 37°" */
export function measure(from: MeasuredPoint, to: MeasuredPoint, digits: number): string {
  const bars = Math.abs(from.bar - to.bar);
  // prices of currency pairs are told in points
  const unit = digits === 5 || digits === 3 ? 10 ** -digits : 1;
  const distance = priceFormat(1)(Math.abs(from.price - to.price) / unit);
  const angle = 180 - Math.round((Math.atan2(from.y - to.y, from.x - to.x) * 180) / Math.PI);
  return `${bars} / ${distance} / ${angle > 180 ? angle - 360 : angle}°`;
}
