namespace Server;

/// <summary>Limits how many messages a connection may send per second.</summary>
/// <param name="stalledTime">How long the server had already been stalled when the connection was opened, in milliseconds</param>
sealed class RequestLimit(long stalledTime)
{
	const int MaxRequests = 30, MaxMessages = 300;

	long second, requests, messages, countedStall = stalledTime;

	public enum Verdict { Fine, Refused, Closed }

	/// <param name="stalledTime">How long the server has been stalled in total, in milliseconds. The limit is higher after a stall, because
	/// messages have piled up</param>
	/// <param name="frequent">Whether the message is part of a running match and doesn't count as a request</param>
	public Verdict Count(long milliseconds, long stalledTime, bool frequent)
	{
		if (milliseconds / 1000 != second)
			(second, requests, messages) = (milliseconds / 1000, Math.Min(requests, 0), Math.Min(messages, 0));
		if (stalledTime > countedStall)
		{
			var missed = (stalledTime - countedStall) / 1000 + 1;
			(requests, messages, countedStall) = (-missed * MaxRequests, -missed * MaxMessages, stalledTime);
		}
		if (++messages > MaxMessages)
			return Verdict.Closed;
		return frequent || ++requests <= MaxRequests ? Verdict.Fine : Verdict.Refused;
	}
}
