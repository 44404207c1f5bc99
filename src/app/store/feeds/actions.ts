/*
 * Two actions carry the feeds: one brings all of them with their sources, the other a single
 * changed feed.
 */
import { createAction, props } from '@ngrx/store';
import type { Datasource, Feed } from '@sdk/aggregator/feeds';

export const addFeedsAndDatasources = createAction(
  '[Aggregator] add feeds and datasources',
  props<{ feeds: readonly Feed[]; datasources: readonly Datasource[] }>(),
);
export const feedUpdate = createAction('[Aggregator] fee update', props<{ feed: Feed }>());
