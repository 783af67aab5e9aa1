using Zt4Proto;

namespace ZT4.Client;

/// <summary>A practice in goal. The match stands still while there is something to read, and the robot shoots as the practice wants it.</summary>
public abstract class KeepingGuide : ViewOperateGuidBase
{
	protected abstract void OnShooted(SShootingParams shot);

	// The application pauses. A clock without time would hold up the words as well.
	protected static bool IsPaused
	{
		set => ZT4.Application.Instance.ApplicationState = value ? ApplicationState.Pause : ApplicationState.Running;
	}

	protected override void TakeOver()
	{
		ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
		ball!.shooted += OnShooted;
		IsPaused = true;
	}

	// While nothing moves nobody hears that the link has broken.
	protected override void OnUpdate()
	{
		if (!Connection.Instance.IsConnected)
			IsPaused = false;
	}

	protected override void Leave()
	{
		ball!.shooted -= OnShooted;
		IsPaused = false;
	}
}
