import dayjs, { type Dayjs } from 'dayjs';
import 'dayjs/locale/ar';
import isBetween from 'dayjs/plugin/isBetween';
import isoWeek from 'dayjs/plugin/isoWeek';
import utc from 'dayjs/plugin/utc';

// The one way to the date library: whoever imports it from here has its extensions too.
dayjs.extend(utc);
dayjs.extend(isBetween);
dayjs.extend(isoWeek);

export { dayjs, type Dayjs };
export type DateValue = Dayjs | Date | number | string;
