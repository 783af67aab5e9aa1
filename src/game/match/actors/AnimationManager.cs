using Base;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Loads the animations of the players and updates them in each logic frame. Also registers callbacks that run at a certain moment of an
/// animation, such as the kick.
/// </summary>
public sealed partial class AnimationManager : Singleton<AnimationManager>, IFixedUpdate
{
	public const string ClipFolder = "CharacterCustomization/Player/Anims";

	readonly List<AnimationEventInfo> allCallBackInfos = [];
	readonly Dictionary<int, float> animLengthDic = [];
	Dictionary<string, AnimInfoCfg>? table;

	/// <summary>
	/// Whether the local player's animation is updated in each logic frame. The run-up turns this off, because it updates the animation in
	/// each rendered frame.
	/// </summary>
	public bool NeedUpdateMyAnimtion { get; private set; }

	public bool NeedUpdateOppAnimation { get; private set; }

	public void SetUpdateMyAnimation(bool update) => NeedUpdateMyAnimtion = update;

	public void SetUpdateOppAnimation(bool update) => NeedUpdateOppAnimation = update;

	public void UpdateBothAnimations() => NeedUpdateMyAnimtion = NeedUpdateOppAnimation = true;

	/// <summary>The speed of the local player's animations. 1 is normal.</summary>
	public float mySpeed { get; private set; } = 1;

	public float oppSpeed { get; private set; } = 1;

	public void SetSpeed(bool isMine, float speed)
	{
		if (isMine)
			mySpeed = speed;
		else
			oppSpeed = speed;
	}

	public void ResetSpeed() => mySpeed = oppSpeed = 1;

	/// <summary>The animation clips of the players, by the name of the animator state.</summary>
	public Dictionary<string, AnimInfoCfg> Table => table ??= AnimInfoCfg.LoadAll();

	/// <summary>Loads the animation table in advance, so that it doesn't delay a match.</summary>
	public void Initial() => _ = Table;

	public string AnimationIdToName(AnimationId id) => AnimationIdToName((int)id);

	public string AnimationIdToName(int id) => id >= 0 && id < AnimationNames.All.Length ? AnimationNames.All[id] : "";

	/// <summary>
	/// Returns the clip from the players' animation table or, if it has none, from the animator. Returns null if neither has one.
	/// </summary>
	public Clip? GetClip(Animator? animator, string stateName) =>
		Table.TryGetValue(stateName, out var info) && Assets.Load<Clip>($"{ClipFolder}/{info.clipName}") is { } clip ? clip
		: stateName.Length == 0 ? null : animator?.GetClip(stateName);

	public Clip? GetClip(Animator? animator, int clipId) => GetClip(animator, AnimationIdToName(clipId));

	/// <summary>Returns the duration of an animation in seconds, or -1 if it doesn't exist.</summary>
	public float GetClipLength(Animator? animator, AnimationId id) => GetClipLength(animator, (int)id);

	public float GetClipLength(Animator? animator, int clipId)
	{
		if (animLengthDic.TryGetValue(clipId, out var cachedLength))
			return cachedLength;
		if (Table.TryGetValue(AnimationIdToName(clipId), out var info))
			return info.length;
		if (GetClip(animator, clipId) is not { } clip)
			return -1;
		return animLengthDic[clipId] = clip.Length;
	}

	/// <summary>Registers a callback that runs every time the animation reaches the given time.</summary>
	public void AddAnimationEvent(AnimationEventInfo eventInfo)
	{
		if (eventInfo.Relay != null || eventInfo.clipName.Length == 0)
			return;
		// A missing animation counts as half a second long, so that callbacks at its end still run.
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
