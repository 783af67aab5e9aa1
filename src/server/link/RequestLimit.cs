namespace Server;

/// <summary>Counts a link's messages by the second.</summary>
sealed class RequestLimit
{
	const int MostRequests = 30, MostMessages = 300;

	long second;
	int requests, messages;

	public enum Verdict { Fine, Refused, Closed }

	/// <param name="frequent">A command of a running match: it does not count as a request.</param>
	public Verdict Count(long milliseconds, bool frequent)
	{
		if (milliseconds / 1000 != second)
			(second, requests, messages) = (milliseconds / 1000, 0, 0);
		if (++messages > MostMessages)
			return Verdict.Closed;
		return frequent || ++requests <= MostRequests ? Verdict.Fine : Verdict.Refused;
	}
}
