using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// What the server was asked for and may not have done yet. It takes everything in its turn: once it has answered a sign of life, all that
/// was sent before is done, whatever it has said to it.
/// </summary>
sealed class PendingRequests
{
	readonly Queue<(IMessage Request, int Sign)> open = [];
	int signs, answers;

	/// <returns>False for what it is asked for already.</returns>
	public bool Add(IMessage request) => request is not ISingleRequest || AddOnce(request);

	bool AddOnce(IMessage request)
	{
		if (open.Any(o => o.Request.Equals(request)))
			return false;
		open.Enqueue((request, signs + 1));
		return true;
	}

	/// <summary>A request waits for a sign of life behind it.</summary>
	public bool NeedsHeartbeat => open.Count > 0 && open.Last().Sign > signs;

	public void OnHeartbeatSent() => signs++;

	public void OnHeartbeatAnswered()
	{
		answers++;
		while (open.TryPeek(out var first) && first.Sign <= answers)
			open.Dequeue();
	}
}
