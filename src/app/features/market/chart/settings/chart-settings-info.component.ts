/*
 * Edits the settings of one indicator, with a form for each tab built by settingsTabs. Changes go
 * to the chart store in three ways: after REST_MS without another change, on switching tabs, and
 * on destruction. All three end in write(), which compares each field with what was last written
 * and sends only the differences. A reset blocks write() for the rest of the component's life.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import type { IndicatorSettings, SettingValue } from '@chart-api';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { debounceTime } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { injectClose } from '@ui/modal/own-modal';
import { EllipsisSingleWordPipe } from '@ui/text/ellipsis-single-word.pipe';
import { ChartStoreService } from '../chart-store.service';
import { areSameSettings } from '../same-settings';
import { IntervalInputComponent } from './interval-input.component';
import { ColorInputComponent, LineStyleInputComponent, SelectInputComponent } from './picker-inputs';
import { type SettingsTab, settingsTabs } from './settings-tabs';
import { TransparencyInputComponent } from './transparency-input.component';

/** A run of taps on "more" ends in one change of the chart. */
const REST_MS = 500;

/** Edits an indicator on the chart, which follows each change. */
@Component({
  selector: 'kx-chart-settings-info',
  imports: [
    BackButtonComponent,
    ColorInputComponent,
    EllipsisSingleWordPipe,
    HeaderComponent,
    IntervalInputComponent,
    IonButton,
    LineStyleInputComponent,
    LoggerPopDirective,
    ReactiveFormsModule,
    SelectInputComponent,
    TransparencyInputComponent,
    TranslatePipe,
  ],
  templateUrl: './chart-settings-info.component.html',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartSettingsInfoComponent implements OnInit {
  readonly settings = input.required<IndicatorSettings>();
  readonly indicatorKey = input.required<string>();

  protected readonly names = 'chart.settings.indicators.list.';
  protected readonly tabs = signal<readonly SettingsTab[]>([]);
  protected readonly shown = signal<SettingsTab | undefined>(undefined);

  private readonly chart = inject(ChartStoreService);
  protected readonly close = injectClose();
  private readonly logger = inject(LOGGER);
  private readonly destroyed = inject(DestroyRef);
  /** What the chart has last been told of each setting. */
  private readonly written = new Map<string, SettingValue>();
  /**
   * Never set back to false, as reset() also closes the editor.
   */
  private isReset = false;

  private readonly stored = toSignal(this.chart.selectedChartIndicators$);
  private readonly defaults = toSignal(this.chart.defaultChartIndicatorsForSelected$);
  /**
   * Two different keys are at work: the defaults are found by w1, such as 'rsi', and the stored
   * settings by the key of this one indicator, such as 'rsi0'. While the defaults haven't arrived
   * the answer is false.
   */
  protected readonly isDefault = computed(() => {
    const original = this.defaults()?.get(this.settings().w1);
    return !!original && areSameSettings(this.stored()?.get(this.indicatorKey()), original);
  });

  /**
   * The required inputs can't be read in the constructor, so the forms are built here. That is
   * outside an injection context, hence the explicit DestroyRef.
   */
  ngOnInit(): void {
    const tabs = settingsTabs(this.settings(), (type) =>
      this.logger.error(`Error: Unknown input component type w=${type}`),
    );
    this.tabs.set(tabs);
    this.shown.set(tabs[0]);
    for (const tab of tabs) {
      // Each tab has its own delay, restarted by each change: edits at 0 and 400 ms lead to one
      // write at 900 ms.
      tab.formGroup.valueChanges
        .pipe(debounceTime(REST_MS), takeUntilDestroyed(this.destroyed))
        .subscribe(() => this.write(tab));
    }
    // Destruction cancels a delay that is still running, so its change would be lost without this.
    // The shown tab is enough, because show() has written the one before it.
    this.destroyed.onDestroy(() => this.writeShown());
  }

  protected show(tab: SettingsTab): void {
    this.writeShown();
    this.shown.set(tab);
  }

  protected reset(): void {
    // Must come before close(): the destruction that follows calls writeShown(), which would put
    // the old form values over the reset ones.
    this.isReset = true;
    this.chart.resetChartIndicator(this.indicatorKey());
    this.close();
  }

  private writeShown(): void {
    const tab = this.shown();
    if (tab) this.write(tab);
  }

  private write({ name, formGroup, controls }: SettingsTab): void {
    if (this.isReset) return;
    for (const { key, controlKey, item } of controls) {
      // For the key 'rsi0', the tab 'rsi' and the control 'a2' this gives 's1.rsi0.rsi.a2'.
      const path = ['s1', this.indicatorKey(), name, controlKey].join('.');
      const value = formGroup.controls[key]?.value ?? null;
      // item.y is the value at opening and counts only until something has been written. From 14
      // to 20 and back to 14, the second change is compared with 20 and so is sent. When a tab was
      // written on switching, its delayed write finds equal values and sends nothing.
      if (value === (this.written.get(path) ?? item.y)) continue;
      this.written.set(path, value);
      this.chart.updateChartIndicator(path, value);
    }
  }
}
