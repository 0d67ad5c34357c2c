/*
 * Tests how guest content gets from a played back office to the screen: a profile names a
 * revision, the content service fetches it with its pictures, and files no longer wanted are
 * removed. publish puts content into the office and applies the profile; shown, files and fetched
 * then look at the three results, namely what guests see, what lies on disk and what was asked
 * for. The service is one instance for the whole run, so each test has to leave it empty. The last
 * test calls the parser alone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { CustomerDisplayContentService as service } from '../CustomerDisplayContentService';
import { CustomerScreenBridge } from '../CustomerScreenBridge';
import '../followProfile';
import { parseContenuDistant } from './parseContenuDistant';

let house: Awaited<ReturnType<typeof pairedRegister>>;

beforeEach(async () => {
  house = await pairedRegister();
});
afterEach(async () => {
  // A profile without a config id drops the content and its pictures. It runs while the register
  // is still open, and keeps one test's content out of the next.
  await service.appliquerConfiguration({});
  await house.close();
});

const picture = (text: string) => ({ type: 'image/png', bytes: Buffer.from(text) });
const assign = (rev: string) =>
  service.appliquerConfiguration({
    customer_display_config_id: 'c',
    customer_display_config_rev: rev,
  });
/**
 * Each picture's text stands for its bytes, so equal texts give equal hashes and share one file.
 */
function publish(rev: string, pictures: Record<string, string>): Promise<void> {
  const bytes = Object.fromEntries(Object.entries(pictures).map(([name, text]) => [name, picture(text)]));
  // Set before assign, which makes the service ask the office for it.
  house.office.house.guestContent = { config_id: 'c', rev, pictures: bytes };
  return assign(rev);
}
const shown = () => service.getContenu()?.visuels.map(({ id }) => id);
const files = async () => (await platform.files.list(service.DOSSIER_VISUELS)).length;
/**
 * Keeps the picture's name: 'GET /pictures/' has 14 characters, so 'GET /pictures/lake' gives
 * 'lake'. Other requests give an empty list, which flatMap drops.
 */
const fetched = () =>
  house.office.heard.flatMap(({ request }) => (request.includes('/pictures/') ? request.slice(14) : []));

test('pictures come once, stay for those who share them, and go with the pairing', async () => {
  await publish('1', { lake: 'lake', alsoLake: 'lake', terrace: 'terrace' });
  expect(shown()).toEqual(['lake', 'alsoLake', 'terrace']);
  // lake and alsoLake have one file name. In planifierCache's Map the later picture replaces the
  // earlier but keeps its place, so alsoLake is fetched, and first.
  expect(fetched()).toEqual(['alsoLake', 'terrace']);
  await assign('1');
  await publish('2', { lake: 'lake', menu: 'menu' });
  expect(fetched()).toEqual(['alsoLake', 'terrace', 'menu']);
  // lake is on disk already and only menu is fetched; terrace is wanted no more, which leaves two
  // files.
  expect([shown(), await files()]).toEqual([['lake', 'menu'], 2]);

  await SorvakCloudService.clearPairing();
  await vi.waitFor(async () => expect([shown(), await files()]).toEqual([undefined, 0]));
});

test('until the new pictures have come, guests see the old ones, also after a restart', async () => {
  expectConsole('[AfficheurContenu] Telechargement impossible');
  await publish('1', { lake: 'lake' });
  house.office.fail('GET /pictures/menu', 'request lost');
  await publish('2', { menu: 'menu' });
  expect(shown()).toEqual(['lake']);

  // Fresh modules stand for a restart: memory is empty, while the same platform still has the
  // files.
  vi.resetModules();
  const { CustomerDisplayContentService: again } = await import('../CustomerDisplayContentService');
  (await import('../../platform/platform')).providePlatform(platform);
  await new Promise<void>((loaded) => {
    again.subscribe(() => loaded());
  });
  expect(again.getContenu()).toMatchObject({
    contenu: { rev: '1' },
    visuels: [{ id: 'lake' }],
  });

  // This is the first instance again; the same revision is asked for once more, and now menu
  // arrives and replaces lake.
  await assign('2');
  expect([shown(), await files()]).toEqual([['menu'], 1]);
});

test('the second screen takes on the new look at once, in the middle of a sale', async () => {
  const shownOn = vi.spyOn(platform.customerDisplay, 'updateContent').mockResolvedValue();
  // The sale is there before the look changes, so the last call must hold both the total and the
  // new pictures.
  CustomerScreenBridge.updateContent({ total: 5 });
  await publish('1', { lake: 'lake' });
  expect(shownOn.mock.lastCall![0]).toMatchObject({
    total: 5,
    visuels: [expect.stringMatching(/^\/visuels\/[\da-f]{64}\.png$/)],
  });
});

test('a picture that is not what it should be is tried once more, and never kept', async () => {
  const wrong = { status: 200, says: {} };
  // Queued twice, once for each try; with a single one the second try would bring the picture.
  house.office.fail('GET /pictures/lake', wrong);
  house.office.fail('GET /pictures/lake', wrong);
  await publish('1', { lake: 'lake', terrace: 'terrace' });
  expect([shown(), await files(), fetched()]).toEqual([['terrace'], 1, ['lake', 'lake', 'terrace']]);
});

test('what the back office does not say changes nothing, and its no takes all away', async () => {
  expectConsole('[AfficheurContenu] Recuperation du contenu impossible');
  await publish('1', { lake: 'lake' });
  // None of these is a clear answer, so revision 1 stays although the profile already names 2.
  for (const fault of ['request lost', 'HTML page', { status: 500, says: {} }] as const) {
    house.office.fail('GET customer-display-content', fault);
    await assign('2');
    expect(shown()).toEqual(['lake']);
  }
  house.office.house.guestContent = null;
  await assign('2');
  expect(shown()).toBeUndefined();
});

test('an answer is read as far as it makes sense', () => {
  // Both good pictures have the same ordre, so id decides and 'a' comes before 'b'.
  const visuel = { id: 'b', ordre: 1, sha256: 'ab'.repeat(32), content_type: 'image/webp', url: 'u' };
  expect(
    parseContenuDistant({
      config_id: ' c ',
      rev: 'r',
      theme: 'DARK',
      couleur_accent: ' #f59e0b ',
      duree_visuel_s: '10',
      visuels: [
        visuel,
        { ...visuel, id: 'a' },
        { ...visuel, content_type: 'image/gif' },
        { ...visuel, url: ' ' },
        null,
      ],
    }),
  ).toMatchObject({
    configId: 'c',
    theme: 'light',
    couleurAccent: '#F59E0B',
    dureeVisuelMs: 10_000,
    visuels: [{ id: 'a', octets: 0 }, { id: 'b' }],
  });
  // A revision must be text; the number 3 counts as missing, and the whole answer is refused.
  expect(parseContenuDistant({ config_id: 'c', rev: 3 })).toBeNull();
  // Both limits belong to the range: 5 and 60 seconds hold, while 4 and 61 give the usual 8000 ms.
  const seconds = [4, 5, 60, 61].map(
    (duree_visuel_s) => parseContenuDistant({ config_id: 'c', rev: 'r', duree_visuel_s })!.dureeVisuelMs,
  );
  expect(seconds).toEqual([8000, 5000, 60_000, 8000]);
});
