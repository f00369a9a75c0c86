/**
 * The cache of this device that holds the reading engine. It outlives every version of the application,
 * and the deletion of all data; whatever takes it away, the network brings it again.
 */
export const MOTOR_ABLAGE = 'drovalin-erkennung';
