/** "android", "ios", "web" or another name that the platform gives itself. */
export type GetOperatingSystem = () => string;
