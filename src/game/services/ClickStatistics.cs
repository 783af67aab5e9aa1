using Zt4Proto;

namespace ZT4.Client;

/// <summary>Counts which buttons are pressed, until the server is told.</summary>
public sealed class ClickStatistics : Singleton<ClickStatistics>
{
	const int MaxButtonsPerMessage = 50;

	readonly Dictionary<string, uint> staticsDic = [];

	public void Record(string buttonName) => staticsDic[buttonName] = staticsDic.GetValueOrDefault(buttonName) + 1;

	/// <summary>Sends all counts and begins anew. Without a link they wait for the next time.</summary>
	public void ReportToServer()
	{
		if (!Connection.Instance.IsConnected)
			return;
		foreach (var part in staticsDic.Chunk(MaxButtonsPerMessage).DefaultIfEmpty([]))
		{
			var message = new ClickStatisticsMsg();
			foreach (var (name, count) in part)
				message.ButtonClickCount.Add(name, count);
			Game.Instance.SendExternalMsg(message);
		}
		staticsDic.Clear();
	}
}
