/*
 * Describes as plain text which methods cross between the page and the engine, so that one generic
 * binding can serve every interface. At registration frame.ts walks the packages, turns each
 * signature into a list of methods and builds a class of handles for the page from it; for `both`
 * entries it builds a second class, through which the engine calls the page. The strings are
 * composed when the module loads, so the shared pieces must stand above the list that uses them.
 * Only the chart's methods are held against a TypeScript type; elsewhere a misspelt method name
 * compiles and shows only when it is called.
 */
import type { ChartMethod } from '../../api';
import { namesLike } from './method-names';

/**
 * Every interface that crosses between the engine and the page, with its methods: the kinds of their arguments
 * and, after the bracket, of their result (see signatures.ts). `out`: objects of the engine, for the page.
 * `both`: objects of the page too, which the engine then calls.
 */
interface Package {
  /**
   * Joined with a dot to the type, this labels the handle class, as in
   * `com.ombrix.charts.library.api.IChart`. It takes no part in finding a class, which goes by the
   * type alone. One label does steer behaviour: a type whose label ends in `.ILocaleObserver` has
   * its calls served by the shared locale registry instead of the wrapped object, so renaming that
   * type here would cut it off from the registry.
   */
  readonly name: string;
  /**
   * Type name to signature. Only a handle class is made for these, so a value of such a type can
   * be given to the page but not taken from it: converting one for the engine throws
   * UnableToBuildProxyException, even when the value is null, because the class is looked up
   * first. The listed parameters also fix how many arguments get through. With `resize(value,
   * value)` a third argument is dropped, and a missing second one is converted from undefined. A
   * listed method that the engine object lacks fails with a NullPointerException when the page
   * calls it.
   */
  readonly out?: Readonly<Record<string, string>>;
  /**
   * Type name to signature, for types that get both classes. A type that the page passes as an
   * argument, or returns from a callback, has to be listed here. Take `onZoom(IChartZoomHandler)`
   * on a chart: the page's handler is wrapped in a proxy, the engine later calls `onZoom` on that
   * proxy, and the call runs the page's own function with the page's object as `this`. The engine
   * can reach just the methods named in the signature. One that the page left out does not fail,
   * but answers with the missing value of its result kind, which is null for an interface.
   */
  readonly both?: Readonly<Record<string, string>>;
}

/**
 * The methods common to everything a plugin can build into, spliced into the signatures of the
 * container types. The text has no semicolon at either end, so each user writes its own separator:
 * `${containers}; isInfinite() flag` works, and so does the splice in the middle of
 * IDialogTabContainer. A change here reaches all of those types at once. Since containers may
 * belong to the page, the handler given to `addAttachHandler` then arrives there as a handle, and
 * the HandlerRegistration it returns comes back as a proxy, or as null if the page returns
 * nothing.
 */
const containers =
  'getContainerElement() object; addAttachHandler(AttachHandler) HandlerRegistration; addDetachHandler(DetachHandler) HandlerRegistration';

/** The compiler holds its names against those of the type, which the class behind it has too. */
const chartMethods = namesLike<ChartMethod>()(`
    isChartCanvasReady() flag; getSymbol() value; setSymbol(value); setHasLastPrice(value);
    getDescription() value; setDescription(value); build(); destroy(); fill(); resize(value, value);
    zoomIn(); zoomOut(); onEventShow(IChartEventHandler); onZoom(IChartZoomHandler);
    changeChartType(value); changeChartMode(value); scrollToBar(value); scrollToBarWithAnimation(value);
    loadMoreData(); getDataLength() number; getVisibleLength() number; getVisibleLeftBar() number;
    getVisibleRightBar() number; getVisibleLeftOffset() number; getVisibleRightOffset() number;
    drawTA(value); getTAs() IChartTA[]; addIndicator(value, value) value; removeIndicator(value, value);
    removeAllIndicators(); getIndicators() IChartIndicator[]; getAllIndicators() value;
    getIndicatorProperties(value) value; setSettings(json); setSetting(value, value);
    updateSettings(value, object); setDigits(value); setPeriod(value); setRawData(value);
    setChartHistoryLoader(IChartHistoryLoader); updateLiveData(value, value, value, value);
    setTickSize(value); setData(json); setDataTime(array); setDataLow(array); setDataHigh(array);
    setDataOpen(array); setDataClose(array); setDataVolume(array); clearTradingObjects(); clearDeals();
    clearOrders(); updateOrder(id, value, value, value, value, value, value);
    updateDeal(id, value, value, value, value, value, value, value, value, value); removeOrder(id);
    removeDeal(id); setCorporateActions(object); setEditTradingObjectHandler(EditTradingObjectHandler);
    setAnalyticsHandler(AnalyticsHandler); redrawChart(); resetIndicatorToDefault(value) value;
    getIndicatorSettingsDefault(value) value`);

/**
 * Type names must be unique across the whole list, not just within their package, because the
 * classes are kept under the bare name: a later duplicate would replace the earlier class, and
 * within one package a `both` entry would win over an `out` entry. The order of the packages is
 * otherwise free. IPluginShell, for instance, names HandlerRegistration from a package further
 * down, which works because the class of a named interface is looked up when a value crosses, not
 * when the signature is read. New entries count only if they are here before the first
 * registration, as later calls of registerExports return at once.
 */
export const catalogue: readonly Package[] = [
  {
    name: 'com.ombrix.charts.library.api',
    out: {
      IChart: chartMethods,
      IChartIndicator: 'getName() value; isMainChart() flag; remove()',
      IChartTA: 'getName() value; isMainChart() flag; remove()',
    },
    both: {
      IChartHistoryLoader: 'load(IChartHistoryRequest); loadMore(value, IChartHistoryRequest)',
      IChartHistoryRequest: 'resolve(json); reject()',
      IChartZoomHandler: 'onZoom(value)',
      IChartEventHandler: 'onEventShow(json)',
      EditTradingObjectHandler: 'onDealEdit(value); onOrderEdit(value)',
      AnalyticsHandler: 'onEvent(value, array)',
    },
  },
  {
    name: 'com.ombrix.client.sdk.callbacks',
    out: {
      CommonHandler: '',
      CommandRegistration: 'removeHandler(); getCommandName() value',
      ExtensionRegistration: 'removeHandler(); getId() value',
      PluginLoadFinishedCallback: 'onSuccess(); onError(error)',
    },
    both: {
      AttachHandler: 'onAttach()',
      DetachHandler: 'onDetach()',
      BuildHandler: 'onBuild()',
      DestroyHandler: 'onDestroy()',
      FocusHandler: 'onFocus()',
      BlurHandler: 'onBlur()',
      MaximizeHandler: 'onMaximize()',
      RestoreHandler: 'onRestore()',
      ResizeHandler: 'onResize(value, value)',
      MainContentScrollHandler: 'onScroll(value, value)',
      LocaleChangeHandler: 'onLocaleChange(value)',
      NetworkConnectHandler: 'onNetworkConnected()',
      NetworkReconnectHandler: 'onNetworkReconnected()',
      NetworkDisconnectHandler: 'onNetworkDisconnected()',
      HelpToolTipersCountChangeHandler: 'onChange()',
      SharedCacheChangeHandler: 'onChange(object, object, object)',
      IdAcquireCallback: 'onIdAcquired(value)',
      HelpRecordCallback: 'onCallback(value)',
      ContextMenuCallback: 'onContextMenu(IContainer)',
      INotificationCallback: 'buildNotification(INotificationContainer)',
      PluginCommand: 'execute(value, CommandResultCallback)',
      CommandResultCallback: 'onFinished(value); onError(error)',
      FileLoadCallback: 'onSuccess(value); onFailure(value); onCancel()',
      StyleInjectCallback: 'onInjected(); onSuccess(); onFailure(); onCancel()',
      LocalDatabaseKeysCallback: 'onKeys(object); onError(error)',
      LocalDatabaseGetCallback: 'onGet(value, value); onError(value, error)',
      LocalDatabasePutCallback: 'onPut(value, value); onError(value, value, error)',
      LocalDatabaseRemoveCallback: 'onRemove(value); onError(value, error)',
    },
  },
  {
    name: 'com.ombrix.network.client.net.callbacks',
    both: {
      NetworkHandler: 'onNetworkData(object)',
      SubscriptionCallback:
        'onSingleNotificationSuccess(value); onDisconnect(); onAllFinished(); onFailure(value, value)',
      NetworkResponseCallback:
        'onSuccess(object); onFailure(value, value); onDisconnect(); onReconnect(NetworkResponseRetryAttempt)',
      NetworkResponseRetryAttempt: 'retry()',
    },
  },
  {
    name: 'com.ombrix.client.api',
    out: {
      ILocaleObserver: 'addLocaleChangeHandler(LocaleChangeHandler) HandlerRegistration',
      IIdProvider: 'acquire(IdAcquireCallback); free(value)',
      IResourceLoader: 'loadFile(value, FileLoadCallback); injectStyle(value, StyleInjectCallback)',
      INetworkObserver: `
        addNetworkConnectHandler(NetworkConnectHandler) HandlerRegistration;
        addNetworkReconnectHandler(NetworkReconnectHandler) HandlerRegistration;
        addNetworkDisconnectHandler(NetworkDisconnectHandler) HandlerRegistration`,
      ILocalDatabase: `
        keys(LocalDatabaseKeysCallback); getObj(value, LocalDatabaseGetCallback);
        put(value, value, LocalDatabasePutCallback); remove(value, LocalDatabaseRemoveCallback)`,
      INotifications: `
        showCommon(value, value); showCaution(value, value); showDanger(value, value);
        showCustom(INotificationCallback)`,
      IExtensionDescription:
        'getId() value; getType() value; getDetailedInformation() json; getPlugin() IExtensionPluginDescription',
      ICommandContext: `
        registerAnonymousCommand(PluginCommand) CommandRegistration;
        registerCommand(value, PluginCommand) CommandRegistration; isCommandRegistered(value) flag;
        callCommand(value, value, CommandResultCallback)`,
      IExtensionPluginDescription: `
        getId() value; getName() value; getDeveloper() value; getDescription() value; getVersionInfo() value;
        getSdkVersionInfo() value; isReady() flag`,
      ISharedCache: `
        getObj(value) value; getJSON(value) json; getObject(value) value; list(value) value;
        listObjects(value) value; put(value, value); putJSON(value, json); remove(value);
        addChangeHandler(value, SharedCacheChangeHandler) HandlerRegistration`,
      IPluginShell: `
        getPluginId() value; isActive() flag; isConnected() flag; isSeparateModule() flag; hasWorkspace() flag;
        hasGUI() flag; getCurrentLocale() value; getIds() IIdProvider; getCache() ISharedCache;
        getLogger() IPluginLogger; getCommands() ICommandContext; getLocalDatabase() ILocalDatabase;
        getDatabase(value) ILocalDatabase; getResources() IResourceLoader; getContextMenu() IContextMenu;
        getNotificationManager() INotifications; setFeedbackText(value);
        request(value, value, NetworkResponseCallback) number;
        subscribe(value, SubscriptionCallback, NetworkHandler);
        waitForNtfSubscriptionResponse(value, AsyncCallback); unsubscribe(value, SubscriptionCallback);
        addNetworkResponseHandler(NetworkHandler) HandlerRegistration;
        addNetworkNotificationHandler(NetworkHandler) HandlerRegistration;
        addDestroyHandler(DestroyHandler) HandlerRegistration;
        addNetworkConnectHandler(NetworkConnectHandler) HandlerRegistration;
        addNetworkReconnectHandler(NetworkReconnectHandler) HandlerRegistration;
        addNetworkDisconnectHandler(NetworkDisconnectHandler) HandlerRegistration;
        addLocaleChangeHandler(LocaleChangeHandler) HandlerRegistration; getLocalizedString(value) value;
        getLocalizedTemplateString(value, value) value; getHelpRecord(value, value, HelpRecordCallback)`,
      IExtension: '',
    },
    both: {
      IContextMenu: `
        show(value, value, ContextMenuCallback); showLeftBottom(value, value, ContextMenuCallback); hide();
        setAutoHideEnabled(value)`,
      IPropertyStorage: `
        keys() object; containsKey(value) flag; getObj(value) value; set(value, value); remove(value)`,
    },
  },
  {
    name: 'com.ombrix.client.sdk.common',
    out: { IHelpDictionary: 'getHelpRecord(value, value, HelpRecordCallback)' },
    both: {
      HandlerRegistration: 'removeHandler()',
      AsyncCallback: 'onFailure(error); onSuccess(value)',
    },
  },
  {
    name: 'com.ombrix.client.extensions',
    out: {
      IPopupExtension: 'hide()',
      IToolbarExtension: 'extendToolbar(IContainer)',
      IMainToolbarButtonExtension: 'buildButton(IContainer)',
      IShowCurrentUserExtension: 'showCurrentMetauserDialogByClick()',
      IConfigurationButtonExtension: 'buildConfigurationMenuButton(IContainer)',
      IMainContentExtension: 'getSubURL() value; build(IMainContentContainer)',
      IMainMenuItemExtension: 'buildMenuItem(IContainer); setText(value)',
      IAccountStatsExtension: 'buildBody(IContainer); callBackChangeAccount(CommandResultCallback)',
      IWidgetExtension: 'createWidget(IWidgetContainer) IWidget; unload(); click()',
      IDragAndDropExtension: `
        getDragAndDropTarget() value; getDropWidgetProperties() IPropertyStorage; getDropWidgetType() value;
        onDrag(); onDrop()`,
      IStrategiesExtension: `
        buildBody(IContainer); onResize(value); activateTab(); unload(); load();
        prepareProperties(IPropertyStorage)`,
      IWidget: `
        prepareProperties(IPropertyStorage); buildTitle(IContainer); buildToolbar(IContainer);
        buildBody(IWidgetContainer); destroy(); getHelp() IHelpable; changeLayout(IPropertyStorage)`,
      IHelpable: `
        toggleHelpToolTipsVisible(); setHelpToolTipsVisible(value); toggleHelpToolTipsVisibleWithGlass();
        setHelpToolTipsVisibleWithGlass(value); redrawHelpToolTips(); getHelpToolTipsCount() number;
        addToolTipersCountChangeHandler(HelpToolTipersCountChangeHandler) HandlerRegistration`,
      IPluginLogger: `
        debugMessage(value); debugMessages(value); infoMessage(value); infoMessages(value); warnMessage(value);
        alertMessage(value); warnMessages(value); errorMessage(value); errorMessageHtml(value, value);
        errorMessages(value); errorThrowable(error); errorMessageAndThrowable(value, error);
        criticalMessage(value); criticalMessages(value); criticalThrowable(error);
        criticalMessageAndThrowable(value, error)`,
    },
    both: {
      IContainer: containers,
      IResizableContainer: `${containers}; addResizeHandler(ResizeHandler) HandlerRegistration`,
      INotificationContainer: `${containers}; onNotificationClose()`,
      IMainContentContainer: `
        ${containers}; isInfinite() flag; setInfinite(value); getCurrentScrollPosition() number;
        getMaxScrollPosition() number; addScrollHandler(MainContentScrollHandler) HandlerRegistration;
        addResizeHandler(ResizeHandler) HandlerRegistration`,
      IWidgetContainer: `
        ${containers}; addResizeHandler(ResizeHandler) HandlerRegistration; getContextMenu() IContextMenu;
        isResizable() flag; isHeaderVisible() flag; isToolbarVisible() flag; isInWorkspace() flag;
        addBuildContentHandler(BuildHandler) HandlerRegistration;
        addDestroyContentHandler(DestroyHandler) HandlerRegistration; isFocusable() flag;
        addFocusHandler(FocusHandler) HandlerRegistration; addBlurHandler(BlurHandler) HandlerRegistration;
        isMaximizable() flag; addMaximizeHandler(MaximizeHandler) HandlerRegistration;
        addRestoreHandler(RestoreHandler) HandlerRegistration`,
    },
  },
  {
    name: 'com.ombrix.widgets.client',
    both: {
      IProcessIndicator: `
        startProcess(); startProcessAttached(object); startBlockingProcess();
        startBlockingProcessAttached(object); stopProcess()`,
    },
  },
  {
    name: 'com.ombrix.widgets.client.common',
    out: { TextChangeHandler: 'onTextChange()' },
  },
  {
    name: 'com.ombrix.widgets.client.plugins.admin',
    out: {
      IPermissionsExtension: 'show(IContainer, viewMode, value, value)',
      INamespaceListenerExtension: 'onNamespaceChange(value); clearNamespace()',
      IWalletsExtension: `
        show(IContainer, value, value, value, value);
        showForAccount(IContainer, value, value, value, value, value, value, value, value); redraw()`,
      IInstrumentSearchExtension: `
        previewInstruments() value; previewInstrumentById(optionalId) value;
        previewInstrumentByName(value) value`,
      ILookupExtension: `
        getType() value; renderLookupEntity(value, IContainer); renderListEntitySync(value, IContainer);
        findEntity(value, ILookupSearchCallback, value, value, value, value) value`,
    },
    both: { ILookupSearchCallback: 'onSearchFinished(value)' },
  },
  {
    name: 'com.ombrix.widgets.client.plugins.admin.currencies',
    out: { ICurrenciesExtension: 'getCurrency(value) value' },
  },
  {
    name: 'com.ombrix.widgets.client.plugins.extensions',
    out: {
      IProfileTabExtension: 'createProfileTab(value, DialogTabViewCallback)',
      IBroadcastTabExtension: 'createBroadcastTab(value, DialogTabViewCallback)',
      IProfileAboutTabWidgetExtension: 'createProfileAboutTabWidget(value, AboutTabWidgetViewCallback)',
      IBroadcastAboutTabWidgetExtension: 'createBroadcastAboutTabWidget(value, AboutTabWidgetViewCallback)',
      IProfileSettingsTabWidgetExtension: 'createProfileSettingsWidget(SettingsViewCallback)',
      IChartView: 'screenshot(value, value) value; build(IResizableContainer); getHelp() IHelpable',
      IChartViewExtension: `
        createIdeaPreview(value) IChartView; createInstrumentPreview(value) IChartView;
        createInvestmentHistoryPreview(value) IChartView`,
    },
    both: {
      SettingsViewCallback: 'onCallback(ISettingsTabViewWidget)',
      DialogTabViewCallback: 'onCallback(IDialogTabView)',
      DialogTabScrollHandler: 'onScroll(value, value)',
      AboutTabWidgetViewCallback: 'onCallback(IAboutTabViewWidget)',
      IAboutTabViewWidget: 'buildTitle(IContainer); build(IContainer)',
      ISettingsTabViewWidget: 'buildTitle(IContainer); build(IContainer)',
      IDialogTabView: `
        buildTitle(IContainer); build(IDialogTabContainer); setProcessIndicator(IProcessIndicator);
        update(value); tabTag() value`,
      IDialogTabContainer: `
        addScrollHandler(DialogTabScrollHandler) HandlerRegistration; ${containers};
        addResizeHandler(ResizeHandler) HandlerRegistration`,
    },
  },
];
