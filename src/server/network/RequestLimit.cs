namespace Server;

/// <summary>Limits how many messages a client may send per second.</summary>
sealed class RequestLimit(long stalledTime)
{
	const int MaxRequests = 30, MaxMessages = 300;

	long second, requests, messages, countedStall = stalledTime;

	public enum Verdict { Accepted, Refused, Closed }

	/// <param name="stalledTime">How long the server has been stalled in total, in milliseconds</param>
	public Verdict CountMessage(long milliseconds, long stalledTime, bool isFrequent)
	{
		if (milliseconds / 1000 != second)
			(second, requests, messages) = (milliseconds / 1000, Math.Min(requests, 0), Math.Min(messages, 0));
		// After a stall of the server, accept more messages than usual, because the client's messages have piled up.
		if (stalledTime > countedStall)
		{
			var missed = (stalledTime - countedStall) / 1000 + 1;
			(requests, messages, countedStall) = (-missed * MaxRequests, -missed * MaxMessages, stalledTime);
		}
		if (++messages > MaxMessages)
			return Verdict.Closed;
		return isFrequent || ++requests <= MaxRequests ? Verdict.Accepted : Verdict.Refused;
	}
}
