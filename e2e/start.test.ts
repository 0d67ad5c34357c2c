/*
 * Tests how a page and its register find each other: a window taking over from another, a start
 * that fails and is tried again, and a strange server on the register's port while the register is
 * down. The last case records everything the page sends to that server, then starts the register
 * on the same port and watches that the page's new link stays up.
 */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import type { Page, WebSocket } from 'playwright-core';
import { expect, vi } from 'vitest';
import { WebSocketServer } from 'ws';
import { journey } from './journey';

const CONTINUE = 'Continuer ici';

/**
 * Both waits are needed: on a page still empty the button would count as detached at once.
 */
async function expectRegister(page: Page): Promise<void> {
  await page.locator('#root > *').first().waitFor();
  await page.getByText(CONTINUE).waitFor({ state: 'detached' });
}

journey('a second window takes the register over, and the first one says so', async (stage) => {
  const register = await stage.start();
  // Whoever lost the address starts the program again.
  expect((await stage.start()).address).toBe(register.address);
  const first = await stage.browser.newPage();
  await first.goto(register.address);
  await expectRegister(first);
  expect(first.url()).not.toContain('key');
  await first.reload();
  await expectRegister(first);
  // Whoever leaves it in the same window finds it again.
  await first.goto('about:blank');
  await first.goto(register.address);
  await expectRegister(first);

  // A page that asks before it is left must go all the same.
  await first.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  // Dismissing the question means staying on the page, so a takeover that relied on leaving it
  // would hang here.
  first.on('dialog', (dialog) => dialog.dismiss());
  // Browsers ask before leaving only when somebody has touched the page, hence the click.
  await first.mouse.click(1, 1);

  const second = await stage.browser.newPage();
  await second.goto(first.url());
  await second.getByText('La caisse est ouverte dans une autre fenêtre').waitFor();
  await second.getByText(CONTINUE).click();
  await first.getByText('La caisse continue dans une autre fenêtre').waitFor();
  await expectRegister(second);
});

journey('a start that fails shows only the reason, and the next try succeeds', async (stage) => {
  const register = await stage.start();
  const page = await stage.browser.newPage();
  for (const part of ['**/*.wasm', '**/device/database']) {
    // Each part fails for one request only, so the same page succeeds at the next try. The second
    // pass loads the page anew and fails at the other part.
    await page.route(part, (route) => route.abort(), { times: 1 });
    await page.goto(register.address);
    await page.getByText("La caisse n'a pas pu démarrer").waitFor();
    await page.getByText('Le programme de la caisse ne répond plus').waitFor();
    expect(await page.getByRole('button').allTextContents()).toEqual(['Réessayer']);
    await page.getByText('Réessayer').click();
    await page.getByText('Nouveau', { exact: true }).waitFor();
  }
});

journey('whoever takes the port of a register that restarts learns nothing that opens it', async (stage) => {
  const register = await stage.start();
  const page = await stage.browser.newPage();
  await page.goto(register.address);
  // What it stores while it starts would still be on its way.
  await page.getByText('Nouveau', { exact: true }).waitFor();
  await register.end();

  const heard: string[] = [];
  const thief = createServer((request, response) => {
    heard.push(`${request.method} ${request.url}`);
    response.end('{}');
  }).listen(register.port, new URL(register.address).hostname);
  const links = new WebSocketServer({ server: thief });
  links.on('connection', (link, request) => {
    heard.push(`${request.url} ${JSON.stringify(request.headers)}`);
    link.on('message', (text) => {
      heard.push(String(text));
      link.send(`${text} ${'0'.repeat(64)}`);
      // It hears no good-bye either, and ends the link when it likes.
      link.pause();
    });
  });
  // Waits until the page has really tried several times; with nothing heard, the checks for what
  // is absent would pass for no reason.
  await vi.waitFor(() => expect(heard.length).toBeGreaterThan(3), 20_000);
  // Frees the port for the register, but links that are already open stay so until they are
  // terminated below.
  thief.close();

  expect(heard.join()).toContain('quillora-');
  expect(heard.join()).not.toContain(readFileSync(join(stage.dataFolder, 'link-key'), 'utf8'));
  // Neither a request that changes something nor a `push` message may have gone out to the
  // stranger.
  expect(heard.filter((text) => /^(POST|DELETE)|\["push"/.test(text))).toEqual([]);

  // The open page finds its own device again; what it tries before that one listens comes to nothing.
  const answering = new Promise<WebSocket>((resolve) => {
    // Listening begins before the register starts, so its link can't be missed. A link counts once
    // a frame beginning with `[` arrives; attempts without such an answer are passed over.
    page.on('websocket', (link) =>
      link.on('framereceived', ({ payload }) => String(payload).startsWith('[') && resolve(link)),
    );
  });
  await stage.start(register.port);
  const found = await answering;
  const lost = vi.fn();
  found.on('close', lost);
  // A new link would mean that the page had given up the one it found, so it counts as a loss too.
  page.on('websocket', lost);
  // The end of these old links must not disturb the new one; three seconds are left for that to
  // show.
  for (const link of links.clients) link.terminate();
  await page.waitForTimeout(3000);
  expect(lost).not.toHaveBeenCalled();
});
