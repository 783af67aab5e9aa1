/*
 * Tells Application's loop whether to run logic frames or hold them.
 */
namespace ZT4;

public enum ApplicationState
{
	Pause = 0,
	Running = 1,
}
