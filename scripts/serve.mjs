import { execFileSync } from 'node:child_process';
import path from 'node:path';
import selfSigned from '@vitejs/plugin-basic-ssl';
import { createServer, loadEnv, preview, runnerImport } from 'vite';
import { root } from './install.mjs';

const SERVICE_PORT = 4200;

/** Phones trust one address at a time, so they reach the service under this path of the app's. */
const SERVICE_PATH = '/service';

async function load(file) {
  const { module } = await runnerImport(path.join(root, file), { root, resolve: { tsconfigPaths: true } });
  return module;
}

/** On its usual port, or on a free one when another program has that. */
async function startService(gateway) {
  const service = await load('service/service.ts');
  try {
    return await service.startService({ port: SERVICE_PORT, gateway });
  } catch (error) {
    if (error.code !== 'EADDRINUSE') throw error;
    return service.startService({ port: 0, gateway });
  }
}

/** Gives the reason in place of a gateway where none can run: everything but live video works without. */
async function startGateway() {
  try {
    return { gateway: await (await load('service/gateway.ts')).startGateway() };
  } catch (error) {
    return { noLiveVideo: error.message };
  }
}

const configFile = path.join(root, 'vite.config.ts');
const phoneBuild = path.join(root, 'dist/phone');

/** In a process of its own, since Vite keeps one mode for each. */
function buildForPhones(settings) {
  console.log('Building the app for phones …');
  const vite = path.join(root, 'node_modules/vite/bin/vite.js');
  const env = { ...settings, NODE_ENV: 'production' };
  execFileSync(process.execPath, [vite, 'build', '--outDir', phoneBuild, '--logLevel', 'error'], { cwd: root, env, stdio: 'inherit' });
}

/** The build and the service at one address. A development server would show the network every file of the project. */
const serveToPhones = ({ url }) =>
  preview({
    configFile,
    plugins: [selfSigned()],
    build: { outDir: phoneBuild },
    preview: {
      host: true,
      port: 4101,
      proxy: {
        [SERVICE_PATH]: {
          target: url,
          ws: true,
          xfwd: true,
          headers: { 'X-Forwarded-Prefix': SERVICE_PATH },
          rewrite: (address) => address.slice(SERVICE_PATH.length),
        },
      },
    },
  });

const settingsFor = (address) => ({
  SERVICE_URL: address,
  MEDIA_URL: address,
  AIR_QUALITY_URL: address,
  STICKERS_URL: address,
  GIFS_URL: address,
  PAGES_URL: `${address}/pages`,
  POST_URL: `${address}/vop/`,
  // the moderators among the seeded people
  POLICE_IDS: '["hoa","quan"]',
});

/**
 * Runs the app beside a local service. For phones a build of it is open to the network, over https: without it their
 * browsers offer no camera, microphone or encryption.
 */
export async function serve({ isForPhones }) {
  const { gateway, noLiveVideo } = await startGateway();
  const service = await startService(gateway);
  const ownSettings = loadEnv('development', root, '');
  Object.assign(process.env, settingsFor(service.url), ownSettings);
  const app = await createServer({ configFile });
  await app.listen();
  if (isForPhones) buildForPhones({ ...settingsFor(SERVICE_PATH), ...ownSettings });
  const phones = isForPhones && (await serveToPhones(service));
  const [page] = app.resolvedUrls.local;
  service.appUrl = new URL(page).origin;
  return {
    page: page.replace('127.0.0.1', 'localhost'),
    /** On this computer, and in each of its networks. */
    phonePages: isForPhones && { here: phones.resolvedUrls.local[0], inNetwork: phones.resolvedUrls.network },
    noLiveVideo,
    async close() {
      if (isForPhones) await phones.close();
      await app.close();
      await service.close();
    },
  };
}
