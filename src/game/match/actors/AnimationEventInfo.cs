using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A callback that runs when an animation reaches a certain time.</summary>
public sealed class AnimationEventInfo : IEquatable<AnimationEventInfo>
{
	static int lastHash = 1;

	public int EventHash { get; } = ++lastHash;

	public Animator Animator { get; }

	public string clipName { get; }

	/// <summary>When the animation callback runs, in seconds since the start of the animation.</summary>
	public float Time { get; set; }

	public Action<AnimationEventInfo>? CallBack { get; }

	/// <summary>
	/// The delegate that the animator calls to run this animation callback. Stored so that the callback can be removed from the animator
	/// again. Null if the callback isn't registered.
	/// </summary>
	internal Action? Relay { get; set; }

	public AnimationEventInfo(Animator animator, string clipName, float time, Action<AnimationEventInfo>? callBack) =>
		(Animator, this.clipName, Time, CallBack) = (animator, clipName, time, callBack);

	/// <param name="normalizedTime">When the callback runs, as a fraction of the animation from 0 to 1</param>
	public AnimationEventInfo(Animator animator, float normalizedTime, string clipName, Action<AnimationEventInfo>? callBack)
		: this(animator, clipName, 0, callBack)
	{
		var clip = AnimationManager.Instance.GetClip(animator, clipName);
		if (clip == null)
			Log.Error($"{animator.Node.Name}'animator dont have clip:{clipName}");
		Time = (clip?.Length ?? Animator.MissingLength) * Math.Clamp(normalizedTime, 0, 1);
	}

	public bool Equals(AnimationEventInfo? other) => other?.EventHash == EventHash;

	public override bool Equals(object? other) => Equals(other as AnimationEventInfo);

	public override int GetHashCode() => EventHash;
}
