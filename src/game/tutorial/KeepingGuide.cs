using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for tutorial exercises in which the player is the keeper. The match is paused while the player reads a text, and the exercise
/// controls the robot's shots.
/// </summary>
public abstract class KeepingGuide : ViewOperateGuidBase
{
	protected abstract void OnShooted(SShootingParams shot);

	// Pause the match but not the game's clock, because the animations of the texts need the clock.
	protected static bool IsPaused
	{
		set => ZT4.Application.Instance.ApplicationState = value ? ApplicationState.Pause : ApplicationState.Running;
	}

	protected override void StartExercise()
	{
		ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
		ball!.shooted += OnShooted;
		IsPaused = true;
	}

	protected override void EndExercise()
	{
		ball!.shooted -= OnShooted;
		IsPaused = false;
	}
}
