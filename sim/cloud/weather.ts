/** Cities with their names in English and Chinese, their country, latitude and longitude. */
const CITIES: readonly [
  name: string,
  chinese: string,
  country: string,
  latitude: number,
  longitude: number,
][] = [
  ['London', '伦敦', 'United Kingdom', 51.51, -0.13],
  ['Berlin', '柏林', 'Germany', 52.52, 13.4],
  ['Madrid', '马德里', 'Spain', 40.42, -3.7],
  ['New York', '纽约', 'United States', 40.71, -74.01],
  ['Los Angeles', '洛杉矶', 'United States', 34.05, -118.24],
  ['São Paulo', '圣保罗', 'Brazil', -23.55, -46.63],
  ['Lagos', '拉各斯', 'Nigeria', 6.52, 3.38],
  ['Delhi', '德里', 'India', 28.61, 77.21],
  ['Shanghai', '上海', 'China', 31.23, 121.47],
  ['Tokyo', '东京', 'Japan', 35.68, 139.69],
  ['Sydney', '悉尼', 'Australia', -33.87, 151.21],
];

/**
 * Sunny and cloudy are listed twice, so they come up twice as often as the others as the index
 * cycles.
 */
const CONDITIONS = ['sunny', 'cloudy', 'overcast', 'rain', 'sunny', 'cloudy'] as const;

function findNearestCity(latitude: number, longitude: number) {
  const getDistance = ([, , , cityLatitude, cityLongitude]: (typeof CITIES)[number]) => {
    // Wraps the difference in longitude to at most 180 degrees, so that cities across the date
    // line count as near: from -170 to Tokyo it is 50.31 degrees, not 309.69. The cosine accounts
    // for degrees of longitude getting shorter towards the poles.
    const eastDistance =
      Math.abs(((cityLongitude - longitude + 540) % 360) - 180) * Math.cos((latitude * Math.PI) / 180);
    return Math.hypot(cityLatitude - latitude, eastDistance);
  };
  return CITIES.reduce((nearestCity, city) =>
    getDistance(city) < getDistance(nearestCity) ? city : nearestCity,
  );
}

/** Returns a plausible temperature, which is highest in summer and in the afternoon. */
function calculateTemperature(latitude: number, dayOfYear: number, hour: number): number {
  // The peak is at day 197, in July, north of the equator and at day 15, in January, south of it.
  const seasonFactor = Math.cos(((dayOfYear - (latitude < 0 ? 15 : 197)) / 365) * 2 * Math.PI);
  const daytimeFactor = Math.cos(((hour - 15) / 24) * 2 * Math.PI);
  // The seasonal swing grows with latitude and vanishes at the equator. For London (51.51) on day
  // 197 this is 27 - 16.48 + 10.30 = 20.82, so the result ranges from 17 at 3:00 to 25 at 15:00.
  const seasonalTemperature = 27 - Math.abs(latitude) * 0.32 + (seasonFactor * Math.abs(latitude)) / 5;
  return Math.round(seasonalTemperature + daytimeFactor * 4);
}

export function createWeather(latitude: number, longitude: number, date: string, isChinese: boolean) {
  const [cityName, chineseName, country, cityLatitude] = findNearestCity(latitude, longitude);
  const city = isChinese ? chineseName : cityName;
  // Counts from 0, so 1 February gives 31. Dates without a time are parsed as UTC, so daylight
  // saving can't shift the result.
  const dayOfYear = Math.floor((Date.parse(date) - Date.parse(`${date.slice(0, 4)}-01-01`)) / 86_400_000);
  // Uses the latitude of the city found, not the requested one. The condition changes every six
  // hours: on day 10 at 13:00 the index is (10 + 2) % 6 = 0, which is sunny.
  const createForecast = (hour: number) => ({
    hour,
    temperature: calculateTemperature(cityLatitude, dayOfYear, hour),
    condition: CONDITIONS[(dayOfYear + Math.floor(hour / 6)) % CONDITIONS.length],
  });
  const hours = Array.from({ length: 24 }, (_, hour) => createForecast(hour));
  const temperatures = hours.map((hour) => hour.temperature);
  return {
    city: { pname: country, secondaryname: city, name: city },
    weather: {
      date,
      ...createForecast(12),
      highest: Math.max(...temperatures),
      lowest: Math.min(...temperatures),
      humidity: 55 + (dayOfYear % 30),
    },
    forecast24hours: hours,
  };
}
