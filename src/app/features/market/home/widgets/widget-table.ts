/*
 * Chooses the component and inputs that draw a home section. The section's widget type picks a
 * layout from the table, and its section type can veto that choice or turn off the column.
 */
import type { Type } from '@angular/core';
import { type HomeSection, HomeSectionType, HomeWidgetType } from '@sdk/arrangement/home-sections';
import * as Widgets from './instrument-widgets';

interface Layout {
  component: Type<Widgets.InstrumentWidget>;
  /** One under the other, each as wide as the screen. */
  isStacked?: true;
  /**
   * Merged into the inputs of each widget, so its keys must be input names of the component.
   */
  inputs?: { showChart: boolean };
}

/**
 * Partial and keyed by number, because a widget type without an entry here must be handled.
 */
const layouts: Partial<Record<number, Layout>> = {
  [HomeWidgetType.Big]: { component: Widgets.LargeWidgetComponent },
  [HomeWidgetType.Periods]: { component: Widgets.PeriodsWidgetComponent },
  [HomeWidgetType.Dividends]: { component: Widgets.DividendWidgetComponent },
  [HomeWidgetType.Text]: { component: Widgets.TextWidgetComponent },
  [HomeWidgetType.Small]: { component: Widgets.SimpleWidgetComponent },
  [HomeWidgetType.Minimal]: { component: Widgets.MinimalWidgetComponent },
  [HomeWidgetType.Stacked]: { component: Widgets.InlineWidgetComponent, isStacked: true },
  [HomeWidgetType.StackedMinimal]: {
    component: Widgets.InlineWidgetComponent,
    isStacked: true,
    inputs: { showChart: false },
  },
};

/** What draws the instruments of a section. Dividends stand in their own section, and nothing else does. */
export function widgetsOf({ type, list }: HomeSection) {
  // Both sides must agree: a dividends list with the big widget gives true === false, so it gets
  // no component and no inputs.
  const fits = (type === HomeSectionType.DividendsList) === (list.widgetType === HomeWidgetType.Dividends);
  const layout = fits && list.widgetType !== null ? layouts[list.widgetType] : undefined;
  return {
    component: layout?.component ?? null,
    isColumn: !!layout?.isStacked && type !== HomeSectionType.RecentList,
    inputs: layout ? (list.instruments ?? []).map((data) => ({ data, ...layout.inputs })) : [],
  };
}
