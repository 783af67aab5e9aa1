namespace Server;

/// <summary>Counts a link's messages by the second.</summary>
/// <param name="stalledTime">Milliseconds for which the server has stood still until now.</param>
sealed class RequestLimit(long stalledTime)
{
	const int MaxRequests = 30, MaxMessages = 300;

	long second, requests, messages, countedStall = stalledTime;

	public enum Verdict { Fine, Refused, Closed }

	/// <param name="stalledTime">Milliseconds for which the server has stood still in all. What came meanwhile counts for that time.</param>
	/// <param name="frequent">A command of a running match: it does not count as a request.</param>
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
