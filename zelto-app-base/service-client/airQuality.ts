import { configs } from 'zelto-app-base/model/configs';
import { paths } from './paths';
import { type AccessToken, ApiRequest, sendApiRequest } from './request';

interface Position {
  latitude: number;
  longitude: number;
}

export interface AirInfo {
  city?: string;
  /** Air quality index and main pollutant on the US scale. */
  aqius?: number;
  mainus?: string;
}

class AirQualityRequest extends ApiRequest<AirInfo> {
  private readonly position: Position;

  constructor(position: Position) {
    super();
    this.position = position;
  }

  override encode() {
    return { lat: this.position.latitude, lon: this.position.longitude };
  }

  override decode(body: unknown) {
    return body as AirInfo;
  }

  override getFullPath() {
    const { latitude, longitude } = this.position;
    return `${configs.airQualityUrl}${paths.getAirVisualInfo}?lat=${latitude}&lon=${longitude}`;
  }

  /** The air quality service is independent of the session, so its failures must not end it. */
  override isIgnoreFail() {
    return true;
  }
}

export const getAirVisualInfo = (token: AccessToken, position: Position) =>
  sendApiRequest(new AirQualityRequest(position), token);
