/*
 * Higher values log more, because SimpleLog compares these levels by number.
 */
namespace ZT4.Client;

public enum LogLevel
{
	Off = 0,
	Fatal = 1,
	Warn = 2,
	Info = 3,
	Debug = 4,
}
