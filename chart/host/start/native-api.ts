/*
 * Offers the loader a function that makes charts, once the default settings have proved to be an
 * object. A request is first turned into an element, then a chart is built in it and wrapped for
 * the page. A place that can't be used and a failure while building are both logged and answered
 * with null.
 */
import type { IChart } from '../../api';
import { IllegalArgumentException } from '../../ground/errors/exceptions';
import { Logger } from '../../ground/log/logger';
import { page } from '../../ground/page';
import { PropertiesStore } from '../../model/settings/properties-store';
import { registerExports, toNative } from '../binding/frame';
import { Chart } from '../handle/chart';
import type { LibraryEnvironment } from '../handle/environment';
import type { ChartView } from '../handle/view';
import type { LoaderObject } from './loader-object';

/** Makes the page's charts. They share one environment, and with it the handlers that the page installs there. */
export class NativeAPI {
  constructor(
    private readonly defaultSettings: string,
    private readonly environment: LibraryEnvironment,
    loader: LoaderObject,
    private readonly createView: () => ChartView,
  ) {
    registerExports();
    if (!new PropertiesStore(defaultSettings).getObject('')) {
      throw new IllegalArgumentException('Settings are an object');
    }
    // Set last: if the settings are refused above, the loader never gets this function.
    loader.apiCreateChart = (element) => this.createChart(element);
  }

  createChart(place: unknown): IChart | null {
    const element = typeof place === 'string' ? page.document.getElementById(place) : place;
    // An id that nobody has gives null here, which fails this check and is logged with the id.
    if (isElement(element)) return this.createChartIn(element);
    if (typeof place === 'string') Logger.get().error(`Element with id '${place}' is not found`);
    else logFailure('argument is not string or DOMElement');
    return null;
  }

  private createChartIn(element: HTMLElement): IChart | null {
    try {
      const chart = new Chart(element, this.defaultSettings, this.environment, this.createView);
      // The mark goes on the wrapper that the page receives, not on the `Chart` behind it.
      return Object.assign(toNative('IChart', chart), { loaded: true as const });
    } catch (failure) {
      Logger.get().error('Failed to create chart', failure);
      return null;
    }
  }
}

/** Elements of another frame are no instances of this one's classes. */
function isElement(value: unknown): value is HTMLElement {
  // Null and undefined give undefined here and so count as no element; a text node, whose type is
  // 3, is refused as well.
  return (value as Node | null)?.nodeType === 1;
}

function logFailure(message: string): void {
  Logger.get().debug('errorSafe');
  Logger.get().error(message);
}
