/*
 * Turns the number of finished start steps into a progress value.
 */
namespace ZT4.Client;

/// <summary>Counts the steps of the start.</summary>
public sealed class LoadProgress : Singleton<LoadProgress>
{
	const float AllProgress = 18;

	float currentProgrss;

	public void MoveForward() => currentProgrss = Math.Min(currentProgrss + 1, AllProgress);

	/// <summary>
	/// Passes 1 at step 17, because 17 / 18 / 0.9 is about 1.05.
	/// </summary>
	public float GetNormalizedProgress() => currentProgrss / AllProgress / 0.9f;
}
