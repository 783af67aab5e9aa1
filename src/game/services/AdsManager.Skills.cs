using Engine;

namespace ZT4.Client;

// The film that pays in skills comes again after a while, and the more often it was seen the longer that takes.
partial class AdsManager
{
	int[] skillIntervals = [];

	/// <summary>UTC seconds from which on it may be seen again.</summary>
	public long NextSkillTime => Stored.GetInt("nextAdsSkillTime");

	public void SetNextSkillTime()
	{
		if (skillIntervals.Length == 0)
			return;
		var wait = Math.Clamp(skillIntervals.Length - GetAdsRemainCount(SkillAdsId) + 1, 0, skillIntervals.Length - 1);
		Stored.Set("nextAdsSkillTime", (int)(TimeHelper.utcNow + skillIntervals[wait]));
	}

	/// <summary>Seconds until there are new films of a kind; 0 without a record.</summary>
	public long GetTimeToReset(uint adsId) => records.GetValueOrDefault(adsId) is { } record ? record.NextResetTime - TimeHelper.utcNow : 0;
}
