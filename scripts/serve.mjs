import path from 'node:path';
import selfSigned from '@vitejs/plugin-basic-ssl';
import { createServer, loadEnv, runnerImport } from 'vite';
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

const openToPhones = ({ url }) => ({
  plugins: [selfSigned()],
  server: {
    host: true,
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

/**
 * Runs the app beside a local service. For phones both are open to the network, over https: without it their browsers
 * offer no camera, microphone or encryption.
 */
export async function serve({ isForPhones }) {
  const { gateway, noLiveVideo } = await startGateway();
  const service = await startService(gateway);
  const address = isForPhones ? SERVICE_PATH : service.url;
  Object.assign(process.env, {
    SERVICE_URL: address,
    MEDIA_URL: address,
    AIR_QUALITY_URL: address,
    STICKERS_URL: address,
    GIFS_URL: address,
    PAGES_URL: `${address}/pages`,
    POST_URL: `${address}/vop/`,
    // the moderators among the seeded people
    POLICE_IDS: '["hoa","quan"]',
    ...loadEnv('development', root, ''),
  });
  const app = await createServer({
    configFile: path.join(root, 'vite.config.ts'),
    ...(isForPhones && openToPhones(service)),
  });
  await app.listen();
  const [page] = app.resolvedUrls.local;
  return {
    page: page.replace('127.0.0.1', 'localhost'),
    phonePages: app.resolvedUrls.network,
    noLiveVideo,
    async close() {
      await app.close();
      await service.close();
    },
  };
}
