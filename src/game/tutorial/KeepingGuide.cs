using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for exercises in which the player is the keeper. The match is paused while the player is reading, and the robot shoots as the
/// exercise needs it.
/// </summary>
public abstract class KeepingGuide : ViewOperateGuidBase
{
	protected abstract void OnShooted(SShootingParams shot);

	// Pause the application instead of the clock, because the texts need the clock for their animations.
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

	// The game can't detect a lost connection while it's paused, so continue.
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
