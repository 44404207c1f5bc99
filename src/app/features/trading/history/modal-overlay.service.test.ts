/*
 * Checks that the layers share one stack: `back` and `close` act on the stack as a whole, not on
 * the layer that calls them.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MODAL_OVERLAY_DATA, ModalOverlayService } from './modal-overlay.service';

@Component({ selector: 'kx-layer', template: '' })
class LayerComponent {
  readonly overlay = inject(MODAL_OVERLAY_DATA);
}

it('takes the top overlay away on back, and all of them on close', () => {
  const service = TestBed.inject(ModalOverlayService);
  const layers = ['first', 'second', 'third'].map((data) => service.attach(LayerComponent, data));
  const left = () =>
    layers.filter(({ hostView }) => !hostView.destroyed).map(({ instance }) => instance.overlay.data);
  // Called from the lowest layer, and yet the third one goes, being on top.
  layers[0]!.instance.overlay.back();
  expect(left()).toEqual(['first', 'second']);
  layers[1]!.instance.overlay.close();
  expect(left()).toEqual([]);
});
