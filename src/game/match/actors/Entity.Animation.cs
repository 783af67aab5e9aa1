using Engine;

namespace ZT4.Client;

// Plays animations. The match updates them in each logic frame; animators don't run on their own.
partial class Entity
{
	readonly List<AnimationEventInfo> aeLists = [];
	AnimationId currentAnimationId;
	bool splitAnimMode;
	protected Animator? animator;

	/// <summary>The name of the animation that <see cref="PlayAnimation"/> starts. The entity may currently play another one.</summary>
	[NoCopy]
	public string CurrentAnimationName { get; set; } = "";

	/// <summary>The name of the animation that the entity is playing or has played last.</summary>
	[NoCopy]
	public string CurrentAniName { get; protected set; } = "";

	public AnimationId CurrentAnimationId => currentAnimationId;

	/// <summary>The first animator on this entity's node or below it.</summary>
	public virtual Animator? Animator => animator = animator.Live() ?? Node.GetBelow<Animator>();

	public void UpdateAnimator(float deltaTime)
	{
		if (Animator is { Node.ActiveInTree: true } found)
			found.Update(deltaTime);
	}

	/// <summary>
	/// Lets this entity play the animations of the players, which are stored in separate files instead of the entity's model.
	/// </summary>
	public void InitSplitAnimMode() => splitAnimMode = true;

	public void PlayAnim(string stateName, float normalizedTime)
	{
		PrepareAnimation(stateName);
		Animator?.Play(stateName, normalizedTime);
	}

	/// <param name="normalizedTransitionDuration">How long the transition takes, as a fraction of the new animation</param>
	public void CrossFadeAnim(string stateName, float normalizedTransitionDuration, float normalizedTime = 0)
	{
		PrepareAnimation(stateName);
		Animator?.CrossFade(stateName, normalizedTransitionDuration, normalizedTime);
	}

	/// <summary>Makes sure that an animation clip is loaded before it is played.</summary>
	protected virtual void PrepareAnimation(string stateName)
	{
		if (Animator is { } found && splitAnimMode && !found.HasClip(stateName) && AnimationManager.Instance.GetClip(null, stateName) is { } clip)
			found.SetClip(stateName, clip);
	}

	/// <param name="time">
	/// When to run the callback: in seconds or as a fraction of the animation, depending on the last parameter; -1 for never
	/// </param>
	public void SetAnimationClip(AnimationId id, bool autoPlay, float time, Action<AnimationEventInfo>? callBack, bool useNorTime)
	{
		var name = AnimationIdToName(id);
		CurrentAniName = name;
		SetAnimationClip(name, autoPlay);
		currentAnimationId = id;
		if (MathF.Abs(time + 1) <= 0.0001f || Animator is not { } found)
			return;

		AnimationEventInfo? info = null;
		// A callback at the very end could be skipped when another animation follows, so run it slightly earlier.
		info = useNorTime ? new(found, MathF.Abs(time - 1) < 0.0001f ? 0.9f : time, name, Fired) : new(found, name, time, Fired);
		aeLists.Add(info);
		AnimationManager.Instance.AddAnimationEvent(info);

		void Fired(AnimationEventInfo fired)
		{
			callBack?.Invoke(fired);
			aeLists.Remove(fired);
			AnimationManager.Instance.RemoveAnimationEvent(fired);
		}
	}

	/// <summary>Plays an animation from the beginning.</summary>
	public void SetAnimationClip(AnimationId id) => SetAnimationClip(id, true, -1, null, true);

	public virtual void SetAnimationClip(string animationName, bool autoPlay)
	{
		if (autoPlay && Animator is { Node.Active: true })
		{
			PlayAnim(animationName, 0);
			UpdateAnimator(0);
		}
		CurrentAnimationName = animationName;
	}

	public void SetAnimationClip(AnimationId id, float normalizedTime)
	{
		CurrentAniName = AnimationIdToName(id);
		currentAnimationId = id;
		PlayAnim(CurrentAniName, normalizedTime);
		UpdateAnimator(0);
	}

	/// <param name="from">Where the new animation starts, as a fraction of its duration</param>
	public void CrossFaceClip(AnimationId id, float faceTime, float from = 0)
	{
		CurrentAniName = AnimationIdToName(id);
		currentAnimationId = id;
		CrossFadeAnim(CurrentAniName, faceTime, from);
		UpdateAnimator(0);
	}

	/// <summary>Plays the animation <see cref="CurrentAnimationName"/> from the beginning and advances it by one logic frame.</summary>
	public void PlayAnimation()
	{
		if (CurrentAnimationName.Length == 0)
			return;
		PlayAnim(CurrentAnimationName, 0);
		UpdateAnimator(Time.DeltaTimeS);
	}

	public void AnimToStart()
	{
		if (CurrentAnimationName.Length == 0 || Animator is not { Node.Active: true })
			return;
		PlayAnim(CurrentAnimationName, 0);
		UpdateAnimator(0);
	}

	/// <summary>Removes all pending animation callbacks.</summary>
	public void CleanAnimationClips()
	{
		foreach (var info in aeLists)
			AnimationManager.Instance.RemoveAnimationEvent(info);
		aeLists.Clear();
	}

	public string GetAnimationCurrentName() => CurrentAniName;

	public AnimationId GetAnimationCurrentClipId() => currentAnimationId;

	public static string AnimationIdToName(AnimationId id) => AnimationManager.Instance.AnimationIdToName(id);

	/// <summary>Returns the progress of the current animation, from 0 to 1.</summary>
	public float GetAnimationPercent() => Math.Clamp(Animator?.NormalizedTime ?? 0, 0, 1);
}
