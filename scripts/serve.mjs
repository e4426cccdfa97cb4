import { execFileSync } from 'node:child_process';
import path from 'node:path';
import selfSigned from '@vitejs/plugin-basic-ssl';
import { createServer, loadEnv, preview, runnerImport } from 'vite';
import { root } from './install.mjs';

const SERVICE_PORT = 4200;

/**
 * A phone accepts the certificate of only one address at a time, so the service is available under this path of the
 * app's address.
 */
const SERVICE_PATH = '/service';

async function load(file) {
  const { module } = await runnerImport(path.join(root, file), { root, resolve: { tsconfigPaths: true } });
  return module;
}

/** Uses the usual port, or a free one if another program uses it. */
async function startService(gateway) {
  const service = await load('service/service.ts');
  try {
    return await service.startService({ port: SERVICE_PORT, gateway });
  } catch (error) {
    if (error.code !== 'EADDRINUSE') throw error;
    return service.startService({ port: 0, gateway });
  }
}

/** If no gateway can run, returns the reason instead. Everything except live video works without it. */
async function startGateway() {
  try {
    return { gateway: await (await load('service/gateway.ts')).startGateway() };
  } catch (error) {
    return { noLiveVideo: error.message };
  }
}

const configFile = path.join(root, 'vite.config.ts');
const phoneBuild = path.join(root, 'dist/phone');

/** Runs in a separate process, since Vite can use only one mode per process. */
function buildForPhones(settings) {
  console.log('Building the app for phones …');
  const vite = path.join(root, 'node_modules/vite/bin/vite.js');
  const env = { ...settings, NODE_ENV: 'production' };
  execFileSync(process.execPath, [vite, 'build', '--outDir', phoneBuild, '--logLevel', 'error'], {
    cwd: root,
    env,
    stdio: 'inherit',
  });
}

/**
 * Serves the build and the service at one address. A development server would make all files of the project available
 * in the network.
 */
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
  // the moderators in the sample data
  POLICE_IDS: '["hoa","quan"]',
});

/**
 * Runs the app and a local service. For phones, it also serves a build to the network over https, since browsers allow
 * camera, microphone and encryption only there.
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
    /** URLs on this computer, and in each of its networks. */
    phonePages: isForPhones && { here: phones.resolvedUrls.local[0], inNetwork: phones.resolvedUrls.network },
    noLiveVideo,
    async close() {
      if (isForPhones) await phones.close();
      await app.close();
      await service.close();
    },
  };
}
