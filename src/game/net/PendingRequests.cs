using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Remembers which requests the server may not have processed yet, so that they aren't sent twice. A request has been processed when the
/// server responds to a later heartbeat.
/// </summary>
sealed class PendingRequests
{
	readonly Queue<(IMessage Request, int Heartbeat)> pending = [];
	int heartbeats, responses;

	/// <summary>
	/// Returns false if the same request has already been sent to the server and is still pending. Otherwise, remembers the request and
	/// returns true.
	/// </summary>
	public bool Add(IMessage request) => request is not ISingleRequest || AddOnce(request);

	bool AddOnce(IMessage request)
	{
		if (pending.Any(o => o.Request.Equals(request)))
			return false;
		pending.Enqueue((request, heartbeats + 1));
		return true;
	}

	/// <summary>
	/// Whether the client must send a heartbeat after its latest request. The response to the heartbeat shows that the server has processed
	/// the request.
	/// </summary>
	public bool NeedsHeartbeat => pending.Count > 0 && pending.Last().Heartbeat > heartbeats;

	/// <summary>Whether the server hasn't responded to the latest heartbeat yet.</summary>
	public bool AwaitsHeartbeat => responses < heartbeats;

	public void OnHeartbeatSent() => heartbeats++;

	public void OnHeartbeatAnswered()
	{
		responses++;
		while (pending.TryPeek(out var first) && first.Heartbeat <= responses)
			pending.Dequeue();
	}
}
