using Engine;

namespace ZT4.Client;

// How it plays its movements. No animator runs by itself: the game steps it.
partial class Entity
{
	readonly List<AnimationEventInfo> aeLists = [];
	AnimationId currentAnimationId;
	bool splitAnimMode;
	protected Animator? animator;

	/// <summary>The state last given by name.</summary>
	[NoCopy]
	public string CurrentAnimationName { get; set; } = "";

	/// <summary>The state last given by id.</summary>
	[NoCopy]
	public string CurrentAniName { get; protected set; } = "";

	public AnimationId CurrentAnimationId => currentAnimationId;

	/// <summary>The first one on its node or below.</summary>
	public virtual Animator? Animator => animator = animator.Live() ?? Node.GetBelow<Animator>();

	public void UpdateAnimator(float deltaTime)
	{
		if (Animator is { Node.ActiveInTree: true } found)
			found.Update(deltaTime);
	}

	/// <summary>Its clips come from the players' table instead of its own model.</summary>
	public void InitSplitAnimMode() => splitAnimMode = true;

	public void PlayAnim(string stateName, float normalizedTime)
	{
		Prepare(stateName);
		Animator?.Play(stateName, normalizedTime);
	}

	/// <param name="normalizedTransitionDuration">share of the new clip that the change takes</param>
	public void CrossFadeAnim(string stateName, float normalizedTransitionDuration, float normalizedTime = 0)
	{
		Prepare(stateName);
		Animator?.CrossFade(stateName, normalizedTransitionDuration, normalizedTime);
	}

	/// <summary>Before a movement begins.</summary>
	protected virtual void Prepare(string stateName)
	{
		if (Animator is { } found && splitAnimMode && !found.HasClip(stateName) && AnimationManager.Instance.GetClip(null, stateName) is { } clip)
			found.SetClip(stateName, clip);
	}

	/// <param name="time">when to call back: seconds, or a share of the clip; -1 never</param>
	public void SetAnimationClip(AnimationId id, bool autoPlay, float time, Action<AnimationEventInfo>? callBack, bool useNorTime)
	{
		var name = AnimationIdToName(id);
		CurrentAniName = name;
		SetAnimationClip(name, autoPlay);
		currentAnimationId = id;
		if (MathF.Abs(time + 1) <= 0.0001f || Animator is not { } found)
			return;

		AnimationEventInfo? info = null;
		// The very end of a clip can be stepped over by the clip that follows it.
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

	/// <summary>Plays a movement from its start.</summary>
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

	/// <param name="from">share of the clip at which it begins</param>
	public void CrossFaceClip(AnimationId id, float faceTime, float from = 0)
	{
		CurrentAniName = AnimationIdToName(id);
		currentAnimationId = id;
		CrossFadeAnim(CurrentAniName, faceTime, from);
		UpdateAnimator(0);
	}

	/// <summary>Starts the named movement and shows its first logic frame.</summary>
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

	/// <summary>Forgets the call-backs that have not come yet.</summary>
	public void CleanAnimationClips()
	{
		foreach (var info in aeLists)
			AnimationManager.Instance.RemoveAnimationEvent(info);
		aeLists.Clear();
	}

	public string GetAnimationCurrentName() => CurrentAniName;

	public AnimationId GetAnimationCurrentClipId() => currentAnimationId;

	public static string AnimationIdToName(AnimationId id) => AnimationManager.Instance.AnimationIdToName(id);

	/// <summary>How far the movement has come, 0 to 1.</summary>
	public float GetAnimationPercent() => Math.Clamp(Animator?.NormalizedTime ?? 0, 0, 1);
}
