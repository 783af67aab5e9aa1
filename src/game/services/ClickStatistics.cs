using Zt4Proto;

namespace ZT4.Client;

/// <summary>Counts clicks on buttons and sends the numbers to the server.</summary>
public sealed class ClickStatistics : Singleton<ClickStatistics>
{
	const int MaxButtonsPerMessage = 50;

	readonly Dictionary<string, uint> staticsDic = [];

	public void Record(string buttonName) => staticsDic[buttonName] = staticsDic.GetValueOrDefault(buttonName) + 1;

	/// <summary>
	/// Sends the number of clicks on each button to the server, and resets the numbers. Does nothing while the client is disconnected.
	/// </summary>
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
