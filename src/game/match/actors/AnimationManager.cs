using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Knows what each movement of the players is called and how long it takes, calls back at times of clips, and steps both
/// players' animators by the logic clock.
/// </summary>
public sealed partial class AnimationManager : Singleton<AnimationManager>, IFixedUpdate
{
	public const string ClipFolder = "CharacterCustomization/Player/Anims";

	readonly List<AnimationEventInfo> allCallBackInfos = [];
	readonly Dictionary<int, float> animLengthDic = [];
	Dictionary<string, AnimInfoCfg>? table;

	/// <summary>Whether the logic clock steps my player's animator; a state that needs another pace turns it off.</summary>
	public bool NeedUpdateMyAnimtion { get; private set; }

	public bool NeedUpdateOppAnimation { get; private set; }

	public void SetUpdateMyAnimation(bool step) => NeedUpdateMyAnimtion = step;

	public void SetUpdateOppAnimation(bool step) => NeedUpdateOppAnimation = step;

	public void UpdateBothAnimations() => NeedUpdateMyAnimtion = NeedUpdateOppAnimation = true;

	/// <summary>How fast they go against the logic clock.</summary>
	public float mySpeed { get; private set; } = 1;

	public float oppSpeed { get; private set; } = 1;

	public void SetSpeed(bool me, float speed)
	{
		if (me)
			mySpeed = speed;
		else
			oppSpeed = speed;
	}

	public void ResetSpeed() => mySpeed = oppSpeed = 1;

	/// <summary>The players' states with their clips.</summary>
	public Dictionary<string, AnimInfoCfg> Table => table ??= AnimInfoCfg.LoadAll();

	/// <summary>Reads the table while the game loads, so that no match has to.</summary>
	public void Initial() => _ = Table;

	public string AnimationIdToName(AnimationId id) => AnimationIdToName((int)id);

	public string AnimationIdToName(int id) => id >= 0 && id < AnimationNames.All.Length ? AnimationNames.All[id] : "";

	/// <summary>The players' clip of that state whatever the animator, else the animator's own; null when there is none.</summary>
	public Clip? GetClip(Animator? animator, string stateName) =>
		Table.TryGetValue(stateName, out var info) && Assets.Load<Clip>($"{ClipFolder}/{info.clipName}") is { } clip ? clip
		: stateName.Length == 0 ? null : animator?.GetClip(stateName);

	public Clip? GetClip(Animator? animator, int clipId) => GetClip(animator, AnimationIdToName(clipId));

	/// <summary>Seconds; -1 for a clip that is found nowhere.</summary>
	public float GetClipLength(Animator? animator, AnimationId id) => GetClipLength(animator, (int)id);

	public float GetClipLength(Animator? animator, int clipId)
	{
		if (animLengthDic.TryGetValue(clipId, out var known))
			return known;
		if (Table.TryGetValue(AnimationIdToName(clipId), out var info))
			return info.length;
		if (GetClip(animator, clipId) is not { } clip)
			return -1;
		return animLengthDic[clipId] = clip.Length;
	}

	/// <summary>Calls back on every pass of that time until it is removed.</summary>
	public void AddAnimationEvent(AnimationEventInfo eventInfo)
	{
		if (eventInfo.Relay != null || eventInfo.clipName.Length == 0)
			return;
		// A missing clip counts half a second, as the animator counts it, so that nobody waits for its end for ever.
		var length = GetClip(eventInfo.Animator, eventInfo.clipName)?.Length ?? Animator.MissingLength;
		if (eventInfo.Time > length)
		{
			Log.Error("call back time set error");
			eventInfo.Time = length;
		}
		eventInfo.Relay = () => eventInfo.CallBack?.Invoke(eventInfo);
		allCallBackInfos.Add(eventInfo);
		eventInfo.Animator.AddEvent(eventInfo.clipName, eventInfo.Time, eventInfo.Relay);
	}

	public void RemoveAnimationEvent(AnimationEventInfo? eventInfo)
	{
		if (eventInfo?.Relay is not { } relay)
			return;
		eventInfo.Animator.RemoveEvent(relay);
		eventInfo.Relay = null;
		allCallBackInfos.Remove(eventInfo);
	}

	public void ResetState() => (NeedUpdateMyAnimtion, NeedUpdateOppAnimation, mySpeed, oppSpeed) = (true, true, 1, 1);
}
