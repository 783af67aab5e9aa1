using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Today's tasks and their rewards.</summary>
public sealed class DailyTaskManager : Singleton<DailyTaskManager>, IGameMessageReceiver
{
	const uint FansNeeded = 500;

	public bool CanShowTask() => DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans >= FansNeeded && Archive.GetShowTask();

	/// <summary>A step was reached whose reward still waits.</summary>
	public bool ShowDailyTaskTip() => false;

	public void ReciveMessage(IMessage message)
	{
	}
}
