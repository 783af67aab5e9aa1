/*
 * Gives a shot's outcome, which Shoot and ResetPosAndState set back to Unknow.
 */
namespace ZT4.Client;

public enum BallResult { Unknow, Goal, Fail }
