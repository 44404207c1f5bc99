/*
 * Checks the settings store by its answers alone: reading, converting, falling back, writing and
 * merging, first on small hand-made trees and then on the default settings. The small trees reach
 * the store as JSON text, so it shares no object with the test that made them. Each test builds
 * its own store, since reads leave values in a cache that later reads would see.
 */
import { chartSetting } from './chart-setting';
import { defaultSettings } from './default-settings';
import { escapeText, unescapeText } from './escaped-text';
import { isObject, type SettingNode, type SettingObject } from './node';
import { PropertiesStore } from './properties-store';

const store = (tree: SettingObject) => new PropertiesStore(JSON.stringify(tree));

// The name only fills the title; the path is what is looked up, so a path without a default fails
// under its own name.
it.each(Object.entries(chartSetting))('a new chart has the setting "%s"', (_, path) => {
  expect(store(defaultSettings).getNode(path)).not.toBeNull();
});

describe('settings', () => {
  it('are read by path, whatever it runs through', () => {
    const settings = store({ b: { q3: 'EUR=USD' }, g: { j: { y: 1 } } });
    // The empty step between two dots is skipped.
    expect(settings.getNode('g..j')).toEqual({ y: 1 });
    // The path goes on past a text, and the answer is the text where it had to stop.
    expect(settings.getNode('b.q3.x')).toBe('EUR=USD');
    // `constructor` is inherited by every plain object, so only a node's own keys may count.
    expect(settings.getNode('b.constructor')).toBeNull();
    expect(settings.getString('b.q3')).toBe('EUR=USD');
  });

  it('come as the kind of value that is asked for', () => {
    const settings = store({
      a: { y: 1.9 },
      b: { y: -1.9 },
      c: { y: 3e10 },
      d: { y: 4 },
      e: { y: 'lowData' },
    });
    // Each path names a node whose `y` holds the value. Fractions are cut towards zero, so -1.9
    // gives -1 and not -2, and 3e10 is held at the largest signed 32-bit integer.
    expect(['a', 'b', 'c'].map((path) => settings.getSettingInt(path))).toEqual([1, -1, 2147483647]);
    // A number stands for a place in a list of names, while a name passes as it is. A number
    // outside that list throws instead of falling back.
    expect(['d', 'e'].map((path) => settings.getApplyTo(path))).toEqual(['hl2Data', 'lowData']);
    expect(() => settings.getApplyTo('c')).toThrow();
    expect(() => settings.getSettingBoolean('e')).toThrow();
  });

  it('fall back when they are missing', () => {
    // Text that is not JSON must act like a tree without the values, not fail in the constructor.
    for (const settings of [store({ x: {} }), new PropertiesStore('<html>')]) {
      expect(settings.getSettingColor('x.y')).toBe('#000000');
      expect(settings.getSettingDouble('x')).toBeNull();
      expect(settings.getStringList('x')).toEqual([]);
      expect(() => settings.getSettingInt('x.z')).toThrow();
      expect(settings.getSettingBoolean('x.flag', true)).toBe(true);
      // The fallback `true` was cached by the read before, so this other fallback has no effect
      // until the cache is cleared.
      expect(settings.getSettingBoolean('x.flag', false)).toBe(true);
      settings.clearCache();
      expect(settings.getSettingBoolean('x.flag', false)).toBe(false);
    }
  });

  it('follow what is written', () => {
    const settings = store({ b: { e: 50 }, g: { z: { y: '#ffffff' } } });
    // Puts the old colour into the cache. Without this read, the check below could not tell
    // whether a write replaces cached values.
    settings.getSettingColor('g.z');
    settings.setString('g.z', 'y', '#000001');
    settings.setNumber('b', 'e', 60);
    // A number for a node that is not there is dropped and creates nothing, whereas the flag below
    // creates its whole path and is stored as 0.
    settings.setNumber('nothing.here', 'e', 60);
    settings.setSettingBoolean('g.j.lg', false);
    expect(settings.getSettingColor('g.z')).toBe('#000001');
    expect(settings.getNode('b')).toEqual({ e: 60 });
    expect(settings.getNode('nothing')).toBeNull();
    expect(settings.getNode('g.j.lg')).toEqual({ y: 0 });
    expect(settings.clearCachedUnder('g')).toEqual(['g.z', 'g.j.lg']);
  });

  it('never reach what all objects inherit', () => {
    const settings = store({});
    // `JSON.parse` makes `__proto__` an own key; in an object literal it would set the prototype
    // and leave nothing to merge.
    const hostile = JSON.parse('{"__proto__": {"polluted": 1}}') as SettingObject;
    expect(() => settings.update('g', hostile)).toThrow();
    // Unlike `update`, this does not throw, so the checks below have to show that nothing was
    // written.
    settings.putAtPath('__proto__.polluted', 1);
    expect('polluted' in {}).toBe(false);
    expect(settings.getNode('polluted')).toBeNull();
  });
});

describe('an update', () => {
  it('lays leaf over leaf, and replaces lists', () => {
    const settings = store({ b: { d: 1, e: 2 }, s1: { u1: ['sma0', 'sma1'] } });
    // A null removes its key, so `d` goes while `e` is overwritten.
    settings.update('b', { e: 50, d: null });
    // Merging lists by position would leave `sma1` behind the new entry.
    settings.update('s1', { u1: ['rsi0'] });
    expect(settings.getNode('')).toEqual({ b: { e: 50 }, s1: { u1: ['rsi0'] } });
    // `b.e` holds the number 50 by now, and a number can't take children.
    expect(() => settings.update('b.e', { y: 1 })).toThrow();
  });

  it('gives drawing objects the shape of their tool', () => {
    const template = { w: 'h3', q: ['i1'], i1: { w: 0, y: '#000000' }, n4: { q: ['j1'], j1: { y: 1 } } };
    const settings = store({ k2: { w: ['h3'], h3: template } });
    const anchors = [{ f3: 1, g3: 2 }];
    const drawn = {
      w: 'h3',
      h: ['old'],
      q: ['old'],
      old: { y: 1 },
      i1: { w: 0, y: 'red', old: 1 },
      e3: anchors,
    };
    // `h30` is laid over the template that its `w` names: the red stays, keys unknown to the
    // template go, its own lists give way to the template's, and the anchors in `e3` are kept.
    // `l31` vanishes, as this tree has no template for `l3`.
    settings.update('k2.EURUSD.u1', { h30: drawn, l31: { w: 'l3', e3: [] } });
    expect(settings.getNode('k2.EURUSD.u1')).toEqual({
      h30: { ...template, i1: { w: 0, y: 'red' }, e3: anchors },
    });

    // Writes deep inside the drawing to show that it has a copy of the template; a shared `j1`
    // would change there too.
    settings.setNumber('k2.EURUSD.u1.h30.n4.j1', 'y', 5);
    expect(settings.getSettingInt('k2.h3.n4.j1')).toBe(1);
    expect(settings.collectSettingPaths('k2.EURUSD.u1.h30')).toEqual([
      'k2.EURUSD.u1.h30.i1',
      'k2.EURUSD.u1.h30.n4.j1',
    ]);
  });
});

it('texts survive being stored', () => {
  expect(escapeText('a€')).toBe('a<[U8364]>');
  // The emoji takes two UTF-16 units, and both must come back in order.
  expect(unescapeText(escapeText('a€ 😀 é\0'))).toBe('a€ 😀 é\0');
  // Marks without a number, or with one too large for a character, stay as they are written.
  expect(unescapeText('<[U]>x<[U99999999999]>')).toBe('<[U]>x<[U99999999999]>');
});

describe('the default settings', () => {
  // Walks the tree and returns a path for each key named in a `q` or `h` list. The paths begin
  // with a dot, which the store skips like any empty step.
  const listed = (node: SettingNode, path = ''): string[] => {
    if (!isObject(node)) return [];
    const keys = [node['q'], node['h']].flatMap((list) => (Array.isArray(list) ? list : []));
    return [
      ...keys.map((key) => `${path}.${String(key)}`),
      ...Object.entries(node).flatMap(([key, child]) => listed(child, `${path}.${key}`)),
    ];
  };

  it('hold every section and item that they list', () => {
    const settings = store(defaultSettings);
    const paths = listed(defaultSettings);
    // If the walk found nothing, the next check would pass without testing anything.
    expect(paths.length).toBeGreaterThan(500);
    expect(paths.filter((path) => !settings.getObject(path))).toEqual([]);
  });

  it('let every alpha follow a colour of its own dialog', () => {
    const settings = store(defaultSettings);
    const tools = settings.getStringList('k2.w').filter((code) => code !== 'p5');
    for (const path of tools.map((code) => `k2.${code}`)) {
      const pages = settings.getStringList(`${path}.h`).map((key) => `${path}.${key}`);
      // A tool without pages counts as its own single page. Items are named by the page's `p` and
      // their key, joined by a slash, to match the keys found under `t4`.
      const items = (pages.length ? pages : [path]).flatMap((page) =>
        settings.getStringList(`${page}.q`).map((key) => `${settings.getString(`${page}.p`)}/${key}`),
      );
      const followed = settings
        .collectSettingPaths(path)
        .flatMap((item) => Object.keys(settings.getObject(`${item}.t4`) ?? {}));
      // Items that nothing follows are allowed, and a tool without any `t4` passes with an empty
      // list.
      expect(items).toEqual(expect.arrayContaining(followed));
    }
  });
});
