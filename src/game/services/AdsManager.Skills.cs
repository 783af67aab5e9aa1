using Engine;

namespace ZT4.Client;

// Videos that reward the player with skills.
partial class AdsManager
{
	int[] skillIntervals = [];

	/// <summary>
	/// When the player can watch the next video for a skill, in seconds since 1970 (UTC). Returns 0 if the stored time is too far in the
	/// future, because the system clock must have been set back since then.
	/// </summary>
	public long NextSkillTime =>
		SavedSettings.GetInt("nextAdsSkillTime") is var next && next - TimeHelper.utcNow <= skillIntervals.DefaultIfEmpty().Max() ? next : 0;

	public void SetNextSkillTime()
	{
		if (skillIntervals.Length == 0)
			return;
		var intervalIndex = Math.Clamp(skillIntervals.Length - GetAdsRemainCount(SkillAdsId) + 1, 0, skillIntervals.Length - 1);
		SavedSettings.Set("nextAdsSkillTime", (int)(TimeHelper.utcNow + skillIntervals[intervalIndex]));
	}

	/// <summary>
	/// Returns how long the player must wait for new videos of a type, in seconds. The result is 0 or negative if they don't have to wait.
	/// </summary>
	public long GetTimeToReset(uint adsId) => records.GetValueOrDefault(adsId) is { } record ? record.NextResetTime - TimeHelper.utcNow : 0;
}
