import { inject } from '@angular/core';
import { forkJoin } from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { backendErrorUpdate, clientReady } from '@core/state/actions';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { commandEffect, notificationEffect, subscribeOnLogin } from '../effects';
import { addFeedsAndDatasources, feedUpdate } from './actions';

export const subscribeFeeds$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.feeds);

export const loadFeeds$ = commandEffect(clientReady, {
  order: 'newest',
  call: () => {
    const aggregator = inject(AggregatorService);
    return () => forkJoin({ datasources: aggregator.datasourceGetAll(), feeds: aggregator.getFeeds({}) });
  },
  answer: addFeedsAndDatasources,
  failure: (error) => backendErrorUpdate({ error }),
});

export const feedUpdate$ = notificationEffect(
  () => inject(AggregatorService).onFeedUpdate(),
  (feed) => feedUpdate({ feed }),
);
