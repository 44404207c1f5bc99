import { expect, test } from '@playwright/test';
import { existsSync } from 'node:fs';
import { commonIcons } from '../../src/app/core/common-icons';

test('every common picture has its file', () => {
  expect(Object.values(commonIcons).filter((path) => !existsSync(`public/${path}`))).toEqual([]);
});
