/*
 * Opens the settings dialog for a chart, an additional instrument, an indicator or a drawing. The
 * subject's kind decides on the view, the view builds its controls into the dialog, and the
 * finished dialog is centered and returned. Changes are tracked as events until it closes.
 */
import type { IPopupExtension } from '../kit/popup';
import { PreferenceDialog } from './preference-dialog';
import type { PreferencesView } from './preferences-view';
import type { PreferencesChart, PreferenceSubject } from './subjects';
import {
  AdditionalInstrumentProperties,
  ChartProperties,
  IndicatorsPreferences,
  TAPreferences,
} from './views';

/** Fails, and leaves nothing on the page, when the subject's records make no view. */
export function openDialog(
  chart: PreferencesChart,
  subject: PreferenceSubject,
  onClose: () => void,
): IPopupExtension {
  const { environment } = chart;
  const dialog = new PreferenceDialog(environment);
  const view = viewOf(subject, chart, dialog);
  view.addListener({
    onPreferenceChanged: (_, key, value) =>
      environment.trackEvent('Chart option changed', key, String(value)),
  });
  try {
    view.build();
  } catch (failure) {
    dialog.discard();
    throw failure;
  }
  // Set only once the build has succeeded, so after a failure the caller gets the error and no
  // `onClose`.
  dialog.onClose = () => {
    view.forgetListeners();
    onClose();
  };
  // Has to follow the build, because `center` gives a height only to the pages that exist by then.
  dialog.center();
  return dialog;
}

function viewOf(
  subject: PreferenceSubject,
  chart: PreferencesChart,
  dialog: PreferenceDialog,
): PreferencesView {
  // There is no default, so a new kind of subject needs its own case here.
  switch (subject.kind) {
    case 'chart':
      return new ChartProperties(chart, dialog, subject.tab);
    case 'instrument':
      return new AdditionalInstrumentProperties(chart, dialog, subject.symbol);
    case 'indicator':
      return new IndicatorsPreferences(chart, dialog, subject.id);
    case 'drawing':
      return new TAPreferences(chart, dialog, subject);
  }
}
